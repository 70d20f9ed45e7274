#pragma once

#include <filesystem>
#include <string_view>

namespace corvane {

// Where the program's accompanying material lies, its log included.
std::filesystem::path get_base_path();
// Where the running installation keeps its data: settings, maps, exported lists.
std::filesystem::path get_runtime_dir();
// A path from the settings: relative ones lie under `folder`, an empty one stays empty.
std::filesystem::path resolve_path(const std::filesystem::path& folder, std::string_view configured);

bool is_file(const std::filesystem::path& path);  // false also when the system can't tell

}  // namespace corvane
