#include "features/clicks/click_timing.h"

namespace corvane {

AutoClickTiming read_auto_click_timing(const ConfigManager& settings) {
  AutoClickTiming timing;
  timing.interval_sec =
      real_setting(settings, "left_auto_click.interval_sec", timing.interval_sec, AUTO_CLICK_INTERVAL_SEC);
  timing.move_settle = milliseconds_setting(settings, "left_auto_click.move_settle_ms", timing.move_settle);
  timing.hold = milliseconds_setting(settings, "left_auto_click.click_hold_ms",
                                     milliseconds_setting(settings, "text_click.click_hold_ms", timing.hold));
  return timing;
}

RealRange read_auto_click_pause_sec(const ConfigManager& settings, double interval_sec) {
  return range_setting(settings, "left_auto_click.random_delay_min_sec",
                       "left_auto_click.random_delay_max_sec", {0.9 * interval_sec, 1.2 * interval_sec},
                       {0.01, 5.0});
}

}  // namespace corvane
