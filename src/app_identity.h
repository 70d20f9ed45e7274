#pragma once

#include <string_view>

namespace corvane {

inline constexpr std::string_view APP_VERSION = "0.2.79";

}  // namespace corvane
