#pragma once

#include "gui/about/about_page.h"
#include "settings/config_manager.h"

namespace corvane {

// What the program says of itself, and how to reach its makers as far as the settings tell. They have to
// outlive the texts.
AboutTexts read_about_texts(const ConfigManager& settings);

}  // namespace corvane
