#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "features/worker.h"

namespace corvane {

// Everything that runs on a worker of its own and minds the others, or is minded by them.
enum class Feature {
  RememberCommand,
  TextClick,  // one click on a saved point
  CapturePoint,
  OneClickMemory,
  AutoClick,
  AutoType,
  QuickPhrase,
  LeaveParty,
  AutoSpell,
  HoldF4,
  RuntimeRepair,
  RuntimeInstall,
  KeyDiagnosis,
  ScreenReader,
};
inline constexpr std::size_t FEATURE_COUNT = 14;

// Why a feature doesn't start now.
struct StartRefusal {
  std::string_view text;  // for its card; empty: say nothing
  bool already_running;   // it is its own run that stands in the way: the card keeps its running look
};

// Which feature refuses to start beside which. Start handlers run on the window's thread only, so the
// question and the start after it are one step.
class FeatureGuard {
 public:
  // While wiring, before the first start. The worker has to outlive the last question.
  void watch(Feature feature, Worker& worker);
  std::vector<Worker*> workers() const;

  // The first reason that applies; none: go ahead.
  std::optional<StartRefusal> refusal(Feature starting) const;

  bool running(Feature feature) const;
  // Whether the input runtime may be rebuilt and the cards' status lines overwritten. From any thread.
  bool operations_are_idle() const;

 private:
  std::array<Worker*, FEATURE_COUNT> workers_{};
};

}  // namespace corvane
