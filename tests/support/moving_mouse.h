#pragma once

#include <chrono>
#include <cstdio>
#include <memory>
#include <thread>

#include "base/timed_wait.h"

namespace corvane::testing_support {

// The player's hand on the mouse: up and down at some 1,500 pixels a second, as long as this lives.
class MovingMouse {
  static void move(std::FILE* hand, const std::stop_token& stop) {
    for (int step = 0; wait_for(stop, std::chrono::milliseconds(4)); ++step) {
      std::fputs(step % 50 < 25 ? "mousemove_relative -- 0 6\n" : "mousemove_relative -- 0 -6\n", hand);
      std::fflush(hand);
    }
  }

  std::unique_ptr<std::FILE, int (*)(std::FILE*)> hand_{popen("xdotool -", "w"), pclose};
  std::jthread moving_{[this](const std::stop_token& stop) { move(hand_.get(), stop); }};
};

}  // namespace corvane::testing_support
