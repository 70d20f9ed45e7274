#include "features/memory/one_click_timing.h"

#include <algorithm>

#include "base/rounding.h"

namespace corvane {

using std::chrono::milliseconds;

OneClickTiming read_one_click_timing(const ConfigManager& settings) {
  const auto read = [&settings](std::string_view key, milliseconds fallback, WholeRange bounds) {
    return milliseconds_setting(settings, key, fallback, bounds);
  };

  OneClickTiming timing;
  timing.step_delay = read("one_click_memory.step_delay_ms", timing.step_delay, ONE_CLICK_INTERVAL_MS);
  timing.click_to_remember_delay =
      read("one_click_memory.click_before_remember_delay_ms", timing.step_delay, ONE_CLICK_INTERVAL_MS);
  timing.hotkey_to_click_delay =
      read("one_click_memory.hotkey_to_click_delay_ms", timing.hotkey_to_click_delay, UP_TO_AN_HOUR);
  timing.scroll_anchor_click_delay =
      read("one_click_memory.scroll_anchor_click_delay_ms", timing.scroll_anchor_click_delay, UP_TO_AN_HOUR);
  timing.remember_to_escape_delay =
      read("one_click_memory.remember_to_escape_delay_ms", timing.remember_to_escape_delay, UP_TO_AN_HOUR);
  timing.scroll_hotkey_hold =
      read("one_click_memory.scroll_hotkey_hold_ms", timing.scroll_hotkey_hold, UP_TO_AN_HOUR);
  timing.escape_hold = read("one_click_memory.esc_hold_ms", timing.escape_hold, UP_TO_AN_HOUR);
  timing.random_delay_ratio =
      range_setting(settings, "one_click_memory.random_delay_min_ratio",
                    "one_click_memory.random_delay_max_ratio", timing.random_delay_ratio, {0.5, 2.0});
  return timing;
}

milliseconds randomize_one_click_wait(milliseconds base, RealRange ratio, std::mt19937& random) {
  if (base <= milliseconds(0)) return milliseconds(0);
  std::uniform_real_distribution<double> factor(ratio.low, ratio.high);
  const milliseconds wait(round_half_even(static_cast<double>(base.count()) * factor(random)));
  return std::max(wait, milliseconds(10));
}

}  // namespace corvane
