#pragma once

#include "log/logger.h"

namespace corvane {

inline constexpr logging::Logger map_log{"tarnwick.src.map_support"};

}  // namespace corvane
