#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "features/feature_run.h"
#include "game/game_window.h"
#include "gui/panel/control_panel.h"

namespace corvane {

// All features of the program, each bound to its card. A new one is a line in the constructor.
class Features {
 public:
  // Everything passed by reference has to outlive this.
  Features(ConfigManager& settings, InputReadiness& readiness, ControlPanel& panel);

  // After the window has closed: every worker is asked to stop, then waited for; then all keys are let go
  // of. False when a thread still hangs.
  bool shut_down();

 private:
  template <typename Feature, typename... Cards>
  Feature& add(Cards&... cards) {
    const auto feature = std::make_shared<Feature>(services_, cards...);
    features_.push_back(feature);
    return *feature;
  }

  FeatureGuard guard_;
  const GameWindow game_;
  const FeatureServices services_;
  std::vector<std::shared_ptr<void>> features_;
};

}  // namespace corvane
