#pragma once

#include <string>
#include <string_view>

// What the product calls itself.
namespace corvane {

inline constexpr std::string_view APP_BRAND_NAME = "Corvane";
inline constexpr std::string_view APP_SLOGAN = "瑣事交給我，你輕鬆玩就好";
inline constexpr std::string_view APP_VERSION = "0.2.79";

inline constexpr std::string_view APP_CHANNEL_BETA = "beta";
inline constexpr std::string_view APP_CHANNEL_PUBLIC = "public";

// The release channel that a text names, in any case; the fallback as it is for every other text.
std::string normalize_app_channel(std::string_view value, std::string_view fallback = APP_CHANNEL_PUBLIC);

std::string get_app_name();
std::string get_window_title();
// The title with the version at its end, once; a blank title becomes the brand's name.
std::string build_versioned_title(std::string_view base_title);

}  // namespace corvane
