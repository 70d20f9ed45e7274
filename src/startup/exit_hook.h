#pragma once

#include <functional>

namespace corvane {

// While it lives, the action runs when the process ends by `exit` anywhere, as the window toolkit does when
// it loses its desktop: nothing that lives on the stack is taken apart then. One at a time.
class ExitHook {
 public:
  explicit ExitHook(std::function<void()> action);
  ~ExitHook();
  ExitHook(const ExitHook&) = delete;
  ExitHook& operator=(const ExitHook&) = delete;

 private:
  std::function<void()> action_;
};

}  // namespace corvane
