#pragma once

#include <string>
#include <string_view>

// The chat colour in which the game shows a remembered location: towns by the beginning of the name,
// other places by a word in it.
namespace corvane {

inline constexpr std::string_view DEFAULT_LOCATION_COLOR_CODE = "f=";
// The game's remember command; by itself it lists what is remembered.
inline constexpr std::string_view REMEMBER_DEFAULT_PREFIX = "/記憶";

std::string normalize_one_click_location_name(std::string_view location_name);

std::string_view resolve_one_click_location_color_code(std::string_view location_name);

// The chat line that saves the place where the player stands.
std::string compose_remember_command(std::string_view color_code, std::string_view location_name);
// The same, in the location's own colour.
std::string build_one_click_remember_command(std::string_view location_name);

}  // namespace corvane
