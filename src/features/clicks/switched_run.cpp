#include "features/clicks/switched_run.h"

#include <utility>

namespace corvane {

SwitchedRun::SwitchedRun(const FeatureServices& services, FeatureRun::Kind kind, StatusCard& card)
    : card_(card), run_(services, std::move(kind), card) {}

void SwitchedRun::turn_on(std::function<void()> start) {
  Status status = std::exchange(ending_, {});
  if (status.text.empty()) return start();
  run_.stop(std::move(status), std::move(start));
}

void SwitchedRun::turn_off(Status status, Status idle) {
  if (!run_.running()) return card_.show({std::move(idle)});
  run_.stop(status);
  card_.show({status});
  ending_ = std::move(status);
}

}  // namespace corvane
