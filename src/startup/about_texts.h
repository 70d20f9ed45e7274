#pragma once

#include "gui/about/about_page.h"
#include "settings/config_manager.h"

namespace corvane {

// The settings have to outlive the texts.
// What the program says of itself, and how to reach its makers as far as the settings tell.
AboutTexts read_about_texts(const ConfigManager& settings);

}  // namespace corvane
