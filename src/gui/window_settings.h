#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "settings/config_value.h"

// Choices in the window that are settings by name: short codes from fixed tables. Whatever else a value holds
// gives the table's own choice, so that the window never shows one that it doesn't know.
namespace corvane {

// What a page's choices begin with: the settings by their whole dotted keys.
using WindowSettings = ConfigMapping;
ConfigValue setting_or(const WindowSettings& settings, std::string_view key, ConfigValue fallback);

// Hears of each choice, by the setting's dotted key.
using SettingReport = std::function<void(std::string_view key, const ConfigValue& value)>;

inline constexpr std::array<std::string_view, 2> HUNT_MODES{"heal_only", "full"};
inline constexpr std::array<std::string_view, 4> DETECTION_METHODS{"auto", "yolo", "motion", "motion_name"};
inline constexpr std::array<std::string_view, 2> POINTER_HOTKEY_MODES{"auto_click", "mouse_hold"};
inline constexpr std::array<std::string_view, 4> HOTKEY_KEYS{"home", "end", "pageup", "pagedown"};
inline constexpr std::array<std::string_view, 8> LOW_HP_ACTION_KEYS{"f5", "f6",  "f7",  "f8",
                                                                    "f9", "f10", "f11", "f12"};

// Otherwise the table's first.
std::string normalize_hunt_mode(const ConfigValue& mode);
std::string normalize_detection_method(const ConfigValue& method);
std::string normalize_pointer_hotkey_mode(const ConfigValue& mode);

// Otherwise `fallback`, or "home" when that is no key either. Knows "pgup", "page_down" and the like.
std::string normalize_hotkey_key(const ConfigValue& key, std::string_view fallback);
// Otherwise `fallback`, or "f7".
std::string normalize_low_hp_action_key(const ConfigValue& key, std::string_view fallback);

}  // namespace corvane
