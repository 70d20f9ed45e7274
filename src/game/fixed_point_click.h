#pragma once

#include <chrono>
#include <optional>
#include <stop_token>
#include <string_view>

#include "game/target_game.h"
#include "input/input_sender.h"
#include "settings/config_manager.h"

// Clicks on fixed points of the game's screen, which are noted for a window of one size.
namespace corvane {

struct FixedPoint {
  int x;
  int y;
  bool relative_to_window;  // otherwise on the screen, yet scaled like the others
};

// Where the point lies on the screen now. A window of unknown size doesn't scale.
WinPoint locate_fixed_point(const FixedPoint& point, int base_width, int base_height,
                            const WindowRecord& window);

// The fixed points of one game window, noted for a client area of the given size.
class GamePoints {
 public:
  GamePoints(TargetGame game, int base_width, int base_height)
      : game_(game), base_width_(base_width), base_height_(base_height) {}

  // Whether a click would reach the game: the control panel stays on top of it.
  bool is_open(const FixedPoint& point) const;
  // Goes to where the game is by then, and misses when it moves away under the click.
  SendResult click(const FixedPoint& point, InputSender& sender, ClickTiming timing,
                   const std::stop_token& stop) const;

 private:
  std::optional<WinPoint> locate(const FixedPoint& point) const;

  const TargetGame game_;
  const int base_width_;
  const int base_height_;
};

// Of one kind of clicks, such as "fixed_point", or else of all.
std::chrono::milliseconds click_time_setting(const ConfigManager& settings, std::string_view kind,
                                             std::string_view name, std::chrono::milliseconds fallback);
ClickTiming read_fixed_point_click_timing(const ConfigManager& settings);

}  // namespace corvane
