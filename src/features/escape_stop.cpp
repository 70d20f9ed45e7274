#include "features/escape_stop.h"

#include "base/timed_wait.h"
#include "log/logger.h"

namespace corvane {

EscapeStop::EscapeStop(const std::stop_token& run_stop, InputSender& sender)
    : sender_(sender), on_run_stop_(run_stop, [this] { stop_.request_stop(); }) {
  check_escape();
  watcher_ = std::jthread([this] {
    try {
      // Shorter than the quickest tap.
      while (wait_for(token(), std::chrono::milliseconds(5))) check_escape();
    } catch (...) {
      // Without the watch, the player couldn't end the run by Esc any more.
      logging::root.exception("watching the Esc key failed");
      stop_.request_stop();
    }
  });
}

EscapeStop::~EscapeStop() {
  stop_.request_stop();
}

void EscapeStop::check_escape() {
  if (stop_.stop_requested() || !sender_.user_presses_escape()) return;
  by_escape_ = true;  // first, for whoever the stop wakes
  stop_.request_stop();
}

}  // namespace corvane
