#include "features/clicks/switched_run.h"

#include <utility>

namespace corvane {

SwitchedRun::SwitchedRun(const FeatureServices& services, FeatureRun::Kind kind, StatusCard& card)
    : window_(services.window), card_(card), run_(services, std::move(kind), card) {}

void SwitchedRun::turn_on(std::function<void()> start) {
  const bool ending = std::exchange(turned_off_, false) && run_.running();
  if (!ending) return start();
  // Its end is on the way to the window before this thread goes on, and so before the new start.
  run_.worker().wait(std::chrono::seconds(1));
  starts_again_ = true;
  window_.post([this, start = std::move(start)] {
    if (std::exchange(starts_again_, false)) start();
  });
}

void SwitchedRun::turn_off(std::string status, std::string idle) {
  starts_again_ = false;
  turned_off_ = true;
  card_.show({run_.running() ? std::move(status) : std::move(idle)});
  run_.worker().request_stop();
}

}  // namespace corvane
