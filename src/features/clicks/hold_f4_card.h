#pragma once

#include <functional>

#include "features/status_card.h"

namespace corvane {

// "自動撿物(F4)": picks up items while the player walks.
class HoldF4Card : public StatusCard {
 public:
  struct Actions {
    std::function<void()> start;
    std::function<void()> stop;
  };
  virtual void bind(Actions actions) = 0;
};

}  // namespace corvane
