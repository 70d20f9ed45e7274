#include "features/timing_settings.h"

#include "log/logger.h"

namespace corvane {
namespace {

RealRange around(double seconds) {
  return {0.9 * seconds, 1.2 * seconds};
}

double read_step_delay(const ConfigManager& settings) {
  return real_setting(settings, AUTO_SPELL_STEP_DELAY_KEY, AutoSpellTiming().step_delay_sec,
                      AUTO_SPELL_STEP_DELAY_SEC);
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

AutoSpellTiming read_auto_spell_timing(const ConfigManager& settings) {
  AutoSpellTiming timing;
  timing.key_hold = milliseconds_setting(settings, "input.test_sequence_key_hold_ms", timing.key_hold,
                                         {10, UP_TO_AN_HOUR.high});
  timing.step_delay_sec = read_step_delay(settings);
  timing.random_delay_sec =
      range_setting(settings, "input.test_sequence_random_delay_min_sec",
                    "input.test_sequence_random_delay_max_sec", around(timing.step_delay_sec), {0.0, 5.0});
  return timing;
}

bool change_auto_spell_step_delay(ConfigManager& settings, const ConfigValue& seconds) {
  const double applied = normalize_real(seconds, read_step_delay(settings), AUTO_SPELL_STEP_DELAY_SEC);
  const bool stored = settings.store({{std::string(AUTO_SPELL_STEP_DELAY_KEY), applied}});
  logging::root.info("已更新自動施法間隔 step_delay_sec={:.2f}", applied);
  return stored;
}

}  // namespace corvane
