#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

// The drivers that this user has installed: each is a file in the user's own data folder, so that
// installing needs no special rights and is done or not, never half.
namespace corvane::platform {

inline constexpr std::string_view INTERCEPTION_DRIVER = "interception";
inline constexpr std::string_view OMBREL_DRIVER = "ombrel";

std::optional<std::filesystem::path> installed_driver(
    std::string_view name);                  // its file; none when not installed
void install_driver(std::string_view name);  // throws when it can't be noted down

}  // namespace corvane::platform
