#pragma once

#include <string>

#include "settings/config_value.h"

namespace corvane {

// The settings as a player reads them: an entry a line, Chinese and emoji as they are, quotes only where
// a text would read back as something else. Throws std::invalid_argument for a text that is no UTF-8.
std::string write_yaml(const ConfigMapping& root);

}  // namespace corvane
