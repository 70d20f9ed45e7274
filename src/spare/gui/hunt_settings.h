#pragma once

#include <array>
#include <string>
#include <string_view>

#include "gui/window_settings.h"

namespace corvane {

inline constexpr std::array<std::string_view, 2> HUNT_MODES{"heal_only", "full"};
inline constexpr std::array<std::string_view, 4> DETECTION_METHODS{"auto", "yolo", "motion", "motion_name"};
inline constexpr std::array<std::string_view, 8> LOW_HP_ACTION_KEYS{"f5", "f6",  "f7",  "f8",
                                                                    "f9", "f10", "f11", "f12"};

inline std::string normalize_hunt_mode(const ConfigValue& mode) {
  return normalize_mode(mode, HUNT_MODES);
}
inline std::string normalize_detection_method(const ConfigValue& method) {
  return normalize_mode(method, DETECTION_METHODS);
}
inline std::string normalize_low_hp_action_key(const ConfigValue& key, std::string_view fallback) {
  return normalize_key(key, fallback, "f7", LOW_HP_ACTION_KEYS);
}

}  // namespace corvane
