#pragma once

#include <filesystem>
#include <optional>

#include "settings/config_tree.h"

// One file of settings: a YAML document with a mapping at its root.
namespace corvane {

// None when the root is no mapping; an empty document is an empty mapping. Throws when the file can't be
// read or is no YAML.
std::optional<ConfigMapping> read_config_file(const std::filesystem::path& path);

// Changes these keys in the file and keeps all else that it holds, except comments. All threads may call it
// at once. False: the reason is in the log and the file is as it was.
[[nodiscard]] bool write_yaml_updates(const std::filesystem::path& path, const SettingUpdates& updates);

}  // namespace corvane
