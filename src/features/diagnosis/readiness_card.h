#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/status.h"
#include "input/input_backend.h"

namespace corvane {

// All that the readiness card tells, from one look at the machine.
struct ReadinessCardState {
  Status status = info("待命");
  std::string details = "尚未執行診斷";      // several lines
  std::optional<InputBackend> backend = {};  // none: as before
  bool repairing = false;                    // while a repair or an installation runs
};

// "環境診斷與修復": whether input can reach the game, and why not. May be called from any thread.
class ReadinessCard {
 public:
  virtual ~ReadinessCard() = default;
  struct Actions {
    std::function<void()> diagnose;
    std::function<void()> install_interception;
    std::function<void()> repair;
  };
  virtual void bind(Actions actions) = 0;
  virtual void show(ReadinessCardState state) = 0;
};

}  // namespace corvane
