#pragma once

#include <filesystem>

#include "settings/config_value.h"

// The files above the main one: `tarnwick.local.yaml` beside it, and over both the file that
// TARNWICK_RUNTIME_CONFIG_PATH names. They are only read, never written.
namespace corvane {

// "x.yaml" gives "x.local.yaml", any other name gets ".local" behind it.
std::filesystem::path resolve_local_config_path(const std::filesystem::path& config_path);
std::filesystem::path resolve_runtime_config_override_path();  // empty when none is named

// Empty when there is no such file; throws when it can't be read or is no mapping.
ConfigMapping read_optional_yaml_mapping(const std::filesystem::path& path);

// What the main file at `config_path` holds, overlaid by the layers above it.
ConfigMapping build_effective_config_data(ConfigMapping main_data, const std::filesystem::path& config_path);

}  // namespace corvane
