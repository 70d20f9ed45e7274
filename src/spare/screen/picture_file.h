#pragma once

#include <filesystem>

#include "screen/picture.h"

namespace corvane {

// In colours, whatever the file's format. Throws std::runtime_error when it can't be read.
Picture load_picture(const std::filesystem::path& file);

}  // namespace corvane
