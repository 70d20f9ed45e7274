#pragma once

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <stop_token>

namespace corvane {

// Waits on the steady clock. False as soon as a stop is requested, also when it was before the call.
template <typename Rep, typename Period>
[[nodiscard]] bool wait_for(const std::stop_token& stop, std::chrono::duration<Rep, Period> time) {
  std::mutex mutex;
  std::condition_variable_any wake;
  std::unique_lock lock(mutex);
  wake.wait_until(lock, stop, std::chrono::steady_clock::now() + time, [] { return false; });
  return !stop.stop_requested();
}

}  // namespace corvane
