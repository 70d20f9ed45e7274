#pragma once

#include <functional>

#include "features/feature_run.h"

namespace corvane {

// A feature that the player turns on and off like a lamp. Off shows at once, though the run may need a moment
// to end; whoever turns it on again meanwhile gets a new run. On the window's thread.
class SwitchedRun {
 public:
  SwitchedRun(const FeatureServices& services, FeatureRun::Kind kind, StatusCard& card);

  // `start` begins the run, or refuses.
  void turn_on(std::function<void()> start);
  // `status` is for a run that has yet to end, `idle` for when there is none.
  void turn_off(Status status, Status idle);

  FeatureRun& run() { return run_; }

 private:
  StatusCard& card_;
  FeatureRun run_;
  Status ending_;  // the status while a run that was turned off may still be there
};

}  // namespace corvane
