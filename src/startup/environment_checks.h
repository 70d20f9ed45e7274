#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// What the log says of the process's surroundings at start.
namespace corvane {

// Whether input has its rights, and which keyboard layout is in force.
void check_environment();

// The running program in one line.
std::string runtime_environment_brief(const std::filesystem::path& executable);

// A warning when the environment that VIRTUAL_ENV names isn't the one the program runs from; none when
// it is, or when there is none.
std::optional<std::string> detect_runtime_env_mismatch(const std::filesystem::path& executable,
                                                       std::string_view virtual_env);

}  // namespace corvane
