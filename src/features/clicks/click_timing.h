#pragma once

#include <chrono>

#include "settings/config_manager.h"
#include "settings/number_settings.h"

// How fast the program clicks by itself.
namespace corvane {

inline constexpr RealRange AUTO_CLICK_INTERVAL_SEC{0.01, 60.0};

struct AutoClickTiming {
  double interval_sec = 0.2;
  std::chrono::milliseconds move_settle{0};
  std::chrono::milliseconds hold{40};
};
AutoClickTiming read_auto_click_timing(const ConfigManager& settings);
// A run with this interval draws each pause from the range, so that the game sees no beat.
RealRange read_auto_click_pause_sec(const ConfigManager& settings, double interval_sec);

}  // namespace corvane
