#include "game/fixed_point_click.h"

#include <fmt/format.h>

#include <string>

#include "base/rounding.h"
#include "settings/number_settings.h"

namespace corvane {
namespace {

// Multiplied first, so that halves stay exact and round alike at every size.
std::int32_t scale(int value, int size, int base) {
  return static_cast<std::int32_t>(round_half_even(static_cast<double>(size) * value / base));
}

}  // namespace

WinPoint locate_fixed_point(const FixedPoint& point, int base_width, int base_height,
                            const WindowRecord& window) {
  WinPoint place{hold_on_desktop(point.x), hold_on_desktop(point.y)};
  if (window.width > 0 && window.height > 0) {
    place = {scale(place.x, window.width, base_width), scale(place.y, window.height, base_height)};
  }
  if (point.relative_to_window) {
    place.x += window.left;
    place.y += window.top;
  }
  return place;
}

std::optional<WinPoint> GamePoints::locate(const FixedPoint& point) const {
  const auto window = game_.measure();
  if (!window) return std::nullopt;
  return locate_fixed_point(point, base_width_, base_height_, *window);
}

bool GamePoints::is_open(const FixedPoint& point) const {
  const auto place = locate(point);
  return place && game_.desktop().window_at(*place) == game_.window();
}

SendResult GamePoints::click(const FixedPoint& point, InputSender& sender, ClickTiming timing,
                             const std::stop_token& stop) const {
  if (const auto ready = game_.wait_for_answer(stop); ready != SendResult::Ok) return ready;
  const auto place = locate(point);
  if (!place) return SendResult::NoGameWindow;
  const auto clicked =
      sender.left_click(place->x, place->y, timing, stop, [&] { return game_.click_way(*place); });
  if (clicked == SendResult::Ok && locate(point) != place) return SendResult::Missed;
  return game_.explain(clicked);
}

std::chrono::milliseconds click_time_setting(const ConfigManager& settings, std::string_view kind,
                                             std::string_view name, std::chrono::milliseconds fallback) {
  const std::string own_key = fmt::format("text_click.{}.{}", kind, name);
  const std::string common_key = fmt::format("text_click.{}", name);
  return milliseconds_setting(settings, settings.get(own_key) ? own_key : common_key, fallback, {0, 60'000});
}

ClickTiming read_fixed_point_click_timing(const ConfigManager& settings) {
  const ClickTiming defaults;
  return {.move_settle = click_time_setting(settings, "fixed_point", "move_settle_ms", defaults.move_settle),
          .hold = click_time_setting(settings, "fixed_point", "click_hold_ms", defaults.hold)};
}

}  // namespace corvane
