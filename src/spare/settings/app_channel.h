#pragma once

#include <string>
#include <string_view>

namespace corvane {

inline constexpr std::string_view APP_CHANNEL_BETA = "beta";
inline constexpr std::string_view APP_CHANNEL_PUBLIC = "public";

// The release channel that a text names, in any case; the fallback as it is for every other text.
std::string normalize_app_channel(std::string_view value, std::string_view fallback = APP_CHANNEL_PUBLIC);

}  // namespace corvane
