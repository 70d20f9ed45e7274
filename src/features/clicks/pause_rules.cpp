#include "features/clicks/pause_rules.h"

namespace corvane {

bool is_inside_game(WinPoint pointer, const WindowRecord& game) {
  constexpr int EDGE = 1;
  return game.left + EDGE <= pointer.x && pointer.x < game.left + game.width - EDGE &&
         game.top + EDGE <= pointer.y && pointer.y < game.top + game.height - EDGE;
}

bool ModifierPause::lasts(bool modifier_is_down, std::chrono::steady_clock::time_point now) {
  if (modifier_is_down) end_ = now + std::chrono::milliseconds(350);
  return now < end_;
}

}  // namespace corvane
