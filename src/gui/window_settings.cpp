#include "gui/window_settings.h"

#include <algorithm>
#include <utility>

#include "base/text_utils.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::pair<std::string_view, std::string_view> HOTKEY_ALIASES[] = {
    {"pgup", "pageup"}, {"page_up", "pageup"}, {"pgdn", "pagedown"}, {"page_down", "pagedown"}};

std::string one_of(Codes codes, std::string code, std::string_view otherwise) {
  return std::ranges::find(codes, code) != codes.end() ? std::move(code) : std::string(otherwise);
}

std::string key_code(const ConfigValue& key) {
  return to_lower(read_entry(key));
}

}  // namespace

ConfigValue setting_or(const WindowSettings& settings, std::string_view key, ConfigValue fallback) {
  const ConfigValue* setting = settings.find(key);
  if (setting) return *setting;
  return fallback;
}

std::string normalize_mode(const ConfigValue& mode, Codes modes) {
  return one_of(modes, to_lower(read_text(mode)), modes.front());
}

std::string normalize_key(const ConfigValue& key, std::string_view fallback, std::string_view last,
                          Codes keys) {
  return one_of(keys, key_code(key), one_of(keys, key_code(std::string(fallback)), last));
}

std::string normalize_pointer_hotkey_mode(const ConfigValue& mode) {
  return normalize_mode(mode, POINTER_HOTKEY_MODES);
}

std::string normalize_hotkey_key(const ConfigValue& key, std::string_view fallback) {
  std::string code = key_code(key);
  for (const auto& [alias, meant] : HOTKEY_ALIASES) {
    if (code == alias) code = meant;
  }
  return normalize_key(std::move(code), fallback, "home", HOTKEY_KEYS);
}

}  // namespace corvane
