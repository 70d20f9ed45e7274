#pragma once

#include <QSocketNotifier>
#include <functional>
#include <memory>

namespace corvane {

// While it lives, Ctrl+C, a closed terminal and a plain `kill` call `close` on the window's thread instead
// of ending the process: a key that is held down then would stay down on the desktop. One at a time.
class TerminationSignals {
 public:
  explicit TerminationSignals(std::function<void()> close);
  ~TerminationSignals();

 private:
  std::unique_ptr<QSocketNotifier> notifier_;
};

}  // namespace corvane
