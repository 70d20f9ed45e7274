#pragma once

#include <map>
#include <optional>
#include <vector>

#include "features/status_card.h"
#include "features/worker.h"

namespace corvane {

// Everything that runs on a worker of its own and minds the others, or is minded by them.
enum class Feature {
  RememberCommand,
  PointClick,  // one click on a saved point
  CapturePoint,
  OneClickMemory,
  AutoClick,
  AutoType,
  QuickPhrase,
  LeaveParty,
  AutoSpell,
  HoldF4,
  DriverRepair,
  DriverInstall,
  KeyDiagnosis,
  ScreenReader,
  RegionTools,  // mark the screen reader's regions, and show them
};

// Which feature refuses to start beside which. Start handlers run on the window's thread only, so the
// question and the start after it are one step.
class FeatureGuard {
 public:
  // While wiring, before the first start. Worker and card have to outlive the last question.
  void watch(Feature feature, Worker& worker, StatusCard* card = nullptr);
  std::vector<Worker*> workers() const;

  // The first reason that applies, for the feature's card; none: go ahead. Without a text: say nothing.
  std::optional<Status> refusal(Feature starting) const;

  bool running(Feature feature) const;
  // Whether input readiness may be rebuilt and the cards' status lines overwritten. From any thread.
  bool operations_are_idle() const;
  // Tells the player on the cards of all operations, which have to be idle.
  void show_on_operations(const Status& status) const;

 private:
  bool would_disturb(Feature starting) const;

  struct Watched {
    Worker* worker;
    StatusCard* card;
  };
  std::map<Feature, Watched> watched_;
};

}  // namespace corvane
