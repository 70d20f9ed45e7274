#pragma once

#include <filesystem>

#include "src/config_value.h"

namespace corvane {

// Sends the log to a file under the folder and to the console, as the settings' `logging` section says,
// in place of whatever was attached before. A file that can't be opened is no reason not to start.
// Returns the file's path.
std::filesystem::path setup_logging(const std::filesystem::path& runtime_dir, const ConfigMapping& section);

}  // namespace corvane
