#pragma once

#include <optional>

#include "features/feature_run.h"
#include "features/screen_reader/screen_info_card.h"
#include "screen/screen_reader.h"

namespace corvane {

// The reader of the game's texts, behind its card. It sends nothing, so it runs beside every other feature.
class ScreenInfo {
 public:
  ScreenInfo(const FeatureServices& services, ScreenInfoCard& card);
  ScreenInfo(const FeatureServices& services, ScreenInfoCard& card, ReaderTools tools);

 private:
  void start(std::optional<double> interval_sec, bool calibrating);
  void stop();

  const ConfigManager& settings_;
  FeatureGuard& guard_;
  ScreenInfoCard& card_;
  const ReaderTools tools_;
  Worker worker_;  // last: its thread uses all of the above
};

}  // namespace corvane
