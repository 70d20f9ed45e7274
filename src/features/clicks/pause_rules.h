#pragma once

#include <chrono>

#include "game/window_search.h"

// When clicks and keys hold back, so that they don't get in the player's way.
namespace corvane {

// Whether the pointer is within the game's picture. The outermost pixels don't count: there, players pull at
// the window's edge.
bool is_inside_game(WinPoint pointer, const WindowRecord& game);

// Lasts while the player holds a modifier and for a moment after: the next one often follows at once.
class ModifierPause {
 public:
  bool lasts(bool modifier_is_down, std::chrono::steady_clock::time_point now);

 private:
  std::chrono::steady_clock::time_point end_{};
};

}  // namespace corvane
