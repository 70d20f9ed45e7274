#include "startup/exit_hook.h"

#include <cstdlib>
#include <utility>

namespace corvane {
namespace {

// The process's exit can reach nothing but what is static.
const std::function<void()>* exit_action = nullptr;

void run_exit_action() {
  try {
    if (exit_action) (*exit_action)();
  } catch (...) {
    // The process is ending, its log perhaps gone already.
  }
}

}  // namespace

ExitHook::ExitHook(std::function<void()> action) : action_(std::move(action)) {
  static const int registered = std::atexit(run_exit_action);
  static_cast<void>(registered);
  exit_action = &action_;
}

ExitHook::~ExitHook() {
  exit_action = nullptr;
}

}  // namespace corvane
