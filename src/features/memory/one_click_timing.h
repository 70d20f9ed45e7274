#pragma once

#include <chrono>
#include <random>

#include "settings/config_manager.h"
#include "settings/number_settings.h"

// How long a one-click run waits between its steps. Waits vary at random, so that the game sees no beat.
namespace corvane {

// What the player may choose as the time between two steps, in ms.
inline constexpr WholeRange ONE_CLICK_INTERVAL_MS{100, 5000};

struct OneClickTiming {
  std::chrono::milliseconds step_delay{1000};  // between two locations
  std::chrono::milliseconds click_to_remember_delay{1000};
  std::chrono::milliseconds hotkey_to_click_delay{500};
  std::chrono::milliseconds scroll_anchor_click_delay{100};
  std::chrono::milliseconds remember_to_escape_delay{500};
  std::chrono::milliseconds scroll_hotkey_hold{80};
  std::chrono::milliseconds escape_hold{20};
  RealRange random_delay_ratio{0.9, 1.2};
};

OneClickTiming read_one_click_timing(const ConfigManager& settings);

// 0 stays 0; every other wait lasts at least 10 ms.
std::chrono::milliseconds randomize_one_click_wait(std::chrono::milliseconds base, RealRange ratio,
                                                   std::mt19937& random);

}  // namespace corvane
