#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The processor that this build is made for: "arm", "arm64", "x64" or "x86".
namespace corvane {

// The variable by which the launcher tells it to the program.
inline constexpr const char* BUILD_TARGET_ARCH = "_BUILD_TARGET_ARCH";

// What the marker file in the folder names; none when it is missing or names nothing.
std::optional<std::string> read_build_target_arch(const std::filesystem::path& folder);

// What the environment names, else the marker file in one of the folders. None when neither names one.
std::optional<std::string> resolve_build_target_arch(const std::filesystem::path& base_path,
                                                     const std::filesystem::path& runtime_dir = {});

}  // namespace corvane
