#pragma once

#include <chrono>

#include "settings/config_manager.h"
#include "settings/number_settings.h"

// How fast the program clicks by itself, with every default and bound in one place. A run varies its waits
// at random within a range, so that the game sees no beat.
namespace corvane {

inline constexpr RealRange AUTO_CLICK_INTERVAL_SEC{0.01, 60.0};

struct AutoClickTiming {
  double interval_sec = 0.2;
  std::chrono::milliseconds move_settle{0};
  std::chrono::milliseconds hold{40};
};
AutoClickTiming read_auto_click_timing(const ConfigManager& settings);
// The range that a run with this interval draws its waits from.
RealRange read_auto_click_random_delay_sec(const ConfigManager& settings, double interval_sec);

}  // namespace corvane
