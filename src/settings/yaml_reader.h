#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "settings/config_value.h"

namespace corvane {

class YamlError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The one document of a text, as plain data typed by the rules of YAML 1.1; an empty text gives null.
// Mappings under one key are read as one; of anything else the last wins.
// Throws YamlError, which names `source` and the line.
ConfigValue read_yaml(std::string_view text, const std::string& source);

}  // namespace corvane
