#pragma once

#include <functional>
#include <string>

#include "features/status_card.h"

namespace corvane {

// "快速記憶地點": one command for one location.
class RememberCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(const std::string& command)> send;
  };
  virtual void bind(Actions actions) = 0;
};

}  // namespace corvane
