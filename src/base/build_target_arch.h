#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace corvane {

// The processor that this build is made for, "arm", "arm64", "x64" or "x86": named by the launcher in the
// environment, else by the marker file in one of the folders. None when neither names one.
std::optional<std::string> resolve_build_target_arch(const std::filesystem::path& base_path,
                                                     const std::filesystem::path& runtime_dir = {});

}  // namespace corvane
