#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// Whole files, read and replaced; both throw std::system_error.
namespace corvane::platform {

std::string read_file(const std::filesystem::path& path);

// The file holds either its old content or all of the new one, whatever happens, a full disk and a loss of
// power included. Its mode stays, and where `path` is a symbolic link, the file behind it is replaced.
void replace_file(const std::filesystem::path& path, std::string_view content);

}  // namespace corvane::platform
