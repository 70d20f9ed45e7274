#pragma once

#include "log/logger.h"

namespace corvane {

inline constexpr logging::Logger gui_log{"tarnwick.src.gui"};

}  // namespace corvane
