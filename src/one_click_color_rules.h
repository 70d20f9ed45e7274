#pragma once

#include <string>
#include <string_view>

// The chat colour in which the game shows a remembered location: towns by the beginning of the name,
// other places by a word in it.
namespace corvane {

inline constexpr std::string_view DEFAULT_LOCATION_COLOR_CODE = "f=";
inline constexpr std::string_view DEFAULT_REMEMBER_PREFIX = "/記憶";

std::string normalize_one_click_location_name(std::string_view location_name);

// A blank `fallback` means the default colour.
std::string resolve_one_click_location_color_code(std::string_view location_name,
                                                  std::string_view fallback = DEFAULT_LOCATION_COLOR_CODE);

// The chat line that saves the place where the player stands. Of `prefix` only what comes before a
// backslash counts, since the colour always follows the location; a blank one means the default.
std::string build_one_click_remember_command(std::string_view location_name,
                                             std::string_view prefix = DEFAULT_REMEMBER_PREFIX);

}  // namespace corvane
