#pragma once

#include <chrono>
#include <functional>
#include <string>

#include "features/status_card.h"

namespace corvane {

// "按鍵送出方式診斷": which way of sending keys the game accepts.
class KeyTestCard : public StatusCard {
 public:
  struct Actions {
    // The key is a name from "f1" to "f12".
    std::function<void(const std::string& key, std::chrono::milliseconds hold)> diagnose;
  };
  virtual void bind(Actions actions) = 0;
  virtual void show_details(std::string text) = 0;  // several lines
};

}  // namespace corvane
