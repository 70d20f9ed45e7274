#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

// The downloaded maps on the disk.
namespace corvane {

// The folder of all maps. It is created when it is missing; when it can't be, that is logged.
std::filesystem::path get_maps_dir(const std::filesystem::path& runtime_dir);

// False when there is no such map or when it can't be removed, which is logged.
bool delete_map(const std::filesystem::path& map);

std::string format_file_size(std::uintmax_t bytes);          // "1023 B", "1.2 KB", "5120.0 MB"
std::string describe_map(const std::filesystem::path& map);  // whether it is there, and how large

}  // namespace corvane
