#pragma once

#include <string_view>

#include "settings/config_value.h"

namespace corvane {

// What YAML 1.1 makes of an unquoted scalar: "yes" is a flag, "1:30" is 90, "0912" is a text. A number
// beyond what its type can hold stays a text, so that none of its digits is lost.
ConfigValue read_plain_scalar(std::string_view text);

}  // namespace corvane
