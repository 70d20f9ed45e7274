#pragma once

#include <functional>

#include "features/status_card.h"

namespace corvane {

// "左鍵連點": clicks at the player's pace.
class AutoClickCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(double interval_sec)> start;
    std::function<void()> stop;
  };
  virtual void bind(Actions actions) = 0;
  virtual void show_interval(double seconds) = 0;
};

}  // namespace corvane
