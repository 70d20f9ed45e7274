#pragma once

#include "settings/config_value.h"

namespace corvane {

// A configured level: a number as it is, or a level's name in any case; all else gives the fallback.
int parse_log_level(const ConfigValue& level, int fallback);

}  // namespace corvane
