#pragma once

#include "features/feature_run.h"
#include "features/screen_reader/screen_info_card.h"
#include "screen/reader/screen_reader.h"

namespace corvane {

// The reader of the game's texts and the tools for its regions, behind one card. They send nothing, so they
// run beside every other feature, but never beside each other.
class ScreenInfo {
 public:
  ScreenInfo(const FeatureServices& services, ScreenInfoCard& card);
  ScreenInfo(const FeatureServices& services, ScreenInfoCard& card, ReaderTools tools);

 private:
  void start(double interval_sec, bool calibrating);
  void open(RegionTool tool);
  void stop();

  ConfigManager& settings_;
  ScreenInfoCard& card_;
  const ReaderTools tools_;
  // Last: their threads use all of the above.
  FeatureRun reader_;
  FeatureRun region_tool_;
};

}  // namespace corvane
