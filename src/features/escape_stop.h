#pragma once

#include <atomic>
#include <functional>
#include <stop_token>
#include <thread>

#include "input/input_sender.h"

namespace corvane {

// Ends a run as soon as the player holds Esc down or the run's own stop is requested, whatever the run is
// doing: work and wait with `token`.
class EscapeStop {
 public:
  // `sender` has to outlive this. An Esc that is down already counts at once.
  EscapeStop(const std::stop_token& run_stop, InputSender& sender);
  ~EscapeStop();
  EscapeStop(const EscapeStop&) = delete;
  EscapeStop& operator=(const EscapeStop&) = delete;

  std::stop_token token() const { return stop_.get_token(); }
  bool by_escape() const { return by_escape_; }

 private:
  void check_escape();

  InputSender& sender_;
  std::stop_source stop_;
  std::atomic<bool> by_escape_ = false;
  std::stop_callback<std::function<void()>> on_run_stop_;
  std::jthread watcher_;
};

}  // namespace corvane
