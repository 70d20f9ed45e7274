#include "features/run_stop.h"

#include <chrono>
#include <utility>

#include "base/timed_wait.h"
#include "log/logger.h"

namespace corvane {

RunStop::RunStop(const std::stop_token& requested, std::function<bool()> escape_is_down)
    : escape_is_down_(std::move(escape_is_down)), on_request_(requested, [this] { stop_.request_stop(); }) {
  if (!escape_is_down_) return;
  check_escape();
  watcher_ = std::jthread([this] {
    try {
      // Shorter than the quickest tap, and no oftener: each look costs the player's machine.
      while (wait_for(token(), std::chrono::milliseconds(15))) check_escape();
    } catch (...) {
      // Without the watch, the player couldn't end the run by Esc any more.
      logging::root.exception("watching the Esc key failed");
      stop_.request_stop();
    }
  });
}

RunStop::~RunStop() {
  stop_.request_stop();
}

std::string RunStop::status() const {
  return by_escape() ? "已由 ESC 中止" : "已中止";
}

void RunStop::check_escape() {
  if (requested() || !escape_is_down_()) return;
  by_escape_ = true;  // first, for whoever the stop wakes
  stop_.request_stop();
}

}  // namespace corvane
