#pragma once

#include <chrono>

namespace corvane {

// Keeps F4 out of the player's shortcuts: lasts while the player holds a modifier and for a moment after,
// since the next one often follows at once.
class ModifierPause {
 public:
  bool lasts(bool modifier_is_down, std::chrono::steady_clock::time_point now);

 private:
  std::chrono::steady_clock::time_point end_{};
};

}  // namespace corvane
