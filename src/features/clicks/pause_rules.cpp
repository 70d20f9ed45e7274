#include "features/clicks/pause_rules.h"

namespace corvane {

bool ModifierPause::lasts(bool modifier_is_down, std::chrono::steady_clock::time_point now) {
  if (modifier_is_down) end_ = now + std::chrono::milliseconds(350);
  return now < end_;
}

}  // namespace corvane
