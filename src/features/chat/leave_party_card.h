#pragma once

#include <functional>

#include "features/status_card.h"

namespace corvane {

// "隊伍工具".
class LeavePartyCard : public StatusCard {
 public:
  struct Actions {
    std::function<void()> leave;
  };
  virtual void bind(Actions actions) = 0;
};

}  // namespace corvane
