#pragma once

#include <chrono>
#include <functional>
#include <stop_token>

#include "base/timed_wait.h"

namespace corvane {

using SteadyNow = std::function<std::chrono::steady_clock::time_point()>;
using Seconds = std::chrono::duration<double>;

// The reader's time; a test has its own.
struct ReaderClock {
  SteadyNow now = std::chrono::steady_clock::now;
  // False as soon as a stop is requested.
  std::function<bool(const std::stop_token&, Seconds)> wait = [](const std::stop_token& stop, Seconds time) {
    return wait_for(stop, std::chrono::duration_cast<std::chrono::milliseconds>(time));
  };
};

}  // namespace corvane
