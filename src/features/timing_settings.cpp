#include "features/timing_settings.h"

namespace corvane {
namespace {

RealRange around(double seconds) {
  return {0.9 * seconds, 1.2 * seconds};
}

}  // namespace

AutoClickTiming read_auto_click_timing(const ConfigManager& settings) {
  AutoClickTiming timing;
  timing.interval_sec =
      real_setting(settings, "left_auto_click.interval_sec", timing.interval_sec, AUTO_CLICK_INTERVAL_SEC);
  timing.move_settle = milliseconds_setting(settings, "left_auto_click.move_settle_ms", timing.move_settle);
  timing.hold = milliseconds_setting(settings, "left_auto_click.click_hold_ms",
                                     milliseconds_setting(settings, "text_click.click_hold_ms", timing.hold));
  return timing;
}

RealRange read_auto_click_random_delay_sec(const ConfigManager& settings, double interval_sec) {
  return range_setting(settings, "left_auto_click.random_delay_min_sec",
                       "left_auto_click.random_delay_max_sec", around(interval_sec), {0.01, 5.0});
}

}  // namespace corvane
