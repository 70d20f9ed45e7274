#pragma once

#include <string>
#include <string_view>

// What the product calls itself.
namespace corvane {

inline constexpr std::string_view APP_BRAND_NAME = "Corvane";
inline constexpr std::string_view APP_SLOGAN = "瑣事交給我，你輕鬆玩就好";
inline constexpr std::string_view APP_VERSION = "0.2.79";

std::string get_app_name();
std::string get_window_title();
// The title with the version at its end, once; a blank title becomes the brand's name.
std::string build_versioned_title(std::string_view base_title);

}  // namespace corvane
