#pragma once

#include "src/logging_utils.h"

namespace corvane {

inline constexpr logging::Logger gui_log{"tarnwick.src.gui"};

}  // namespace corvane
