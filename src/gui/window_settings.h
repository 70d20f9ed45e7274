#pragma once

#include <array>
#include <functional>
#include <span>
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

inline constexpr std::array<std::string_view, 2> POINTER_HOTKEY_MODES{"auto_click", "mouse_hold"};
inline constexpr std::array<std::string_view, 4> HOTKEY_KEYS{"home", "end", "pageup", "pagedown"};

using Codes = std::span<const std::string_view>;
// What the table holds, otherwise its first.
std::string normalize_mode(const ConfigValue& mode, Codes modes);
// What the table holds, otherwise `fallback`, or `last` when that is no key either.
std::string normalize_key(const ConfigValue& key, std::string_view fallback, std::string_view last,
                          Codes keys);

std::string normalize_pointer_hotkey_mode(const ConfigValue& mode);

// Otherwise `fallback`, or "home" when that is no key either. Knows "pgup", "page_down" and the like.
std::string normalize_hotkey_key(const ConfigValue& key, std::string_view fallback);

}  // namespace corvane
