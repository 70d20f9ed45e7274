#pragma once

#include <filesystem>
#include <string>

namespace corvane {

inline constexpr const char* REMEMBER_CONFIG_FILENAME = "tarnwick.yaml";

// The path of the main settings file. When it is missing, it is made from the file of an older version in the
// same folder, else from the copy that came with the program; when neither works, there is still no file.
std::filesystem::path ensure_runtime_config(const std::filesystem::path& base_path,
                                            const std::filesystem::path& runtime_dir,
                                            const std::string& filename = REMEMBER_CONFIG_FILENAME);

}  // namespace corvane
