#pragma once

#include <filesystem>
#include <optional>

#include "settings/config_value.h"

namespace corvane {

// Sends the log to a file under the folder and to the console, as the settings' `logging` section says,
// in place of whatever was attached before. Answers with the file; none when it can't be opened, which is no
// reason not to start.
std::optional<std::filesystem::path> setup_logging(const std::filesystem::path& runtime_dir,
                                                   const ConfigMapping& section);

}  // namespace corvane
