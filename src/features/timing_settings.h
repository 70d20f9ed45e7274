#pragma once

#include <chrono>
#include <string_view>

#include "settings/config_manager.h"
#include "settings/number_settings.h"

// How fast the assist page's features click and cast, with every default and bound in one place. Runs
// vary their waits at random within a range, so that the game sees no beat.
namespace corvane {

inline constexpr RealRange AUTO_CLICK_INTERVAL_SEC{0.01, 60.0};
inline constexpr RealRange AUTO_SPELL_STEP_DELAY_SEC{0.0, 5.0};
inline constexpr std::string_view AUTO_SPELL_STEP_DELAY_KEY = "input.test_sequence_step_delay_sec";

struct AutoClickTiming {
  double interval_sec = 0.2;
  std::chrono::milliseconds move_settle{0};
  std::chrono::milliseconds hold{40};
};
AutoClickTiming read_auto_click_timing(const ConfigManager& settings);
// The range that a run with this interval draws its waits from.
RealRange read_auto_click_random_delay_sec(const ConfigManager& settings, double interval_sec);

struct AutoSpellTiming {
  double step_delay_sec = 0.2;
  std::chrono::milliseconds key_hold{180};
  RealRange random_delay_sec{};
};
// Read anew for each run: the player changes the step delay in the window.
AutoSpellTiming read_auto_spell_timing(const ConfigManager& settings);
// What can't be read keeps the delay in force. False when the file didn't take it; this run still does.
bool change_auto_spell_step_delay(ConfigManager& settings, const ConfigValue& seconds);

}  // namespace corvane
