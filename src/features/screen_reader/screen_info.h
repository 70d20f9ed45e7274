#pragma once

#include <optional>

#include "features/feature_guard.h"
#include "features/screen_reader/screen_info_card.h"
#include "features/worker.h"
#include "screen/screen_reader.h"
#include "settings/config_manager.h"

namespace corvane {

// The reader of the game's texts, behind its card.
class ScreenInfo {
 public:
  // Everything passed by reference has to outlive this.
  ScreenInfo(const ConfigManager& settings, FeatureGuard& guard, ScreenInfoCard& card, PostToUi post,
             ReaderTools tools);

  // On the window's thread.
  void on_ui_start_screen_info(std::optional<double> interval_sec, bool calibrating);
  void on_ui_stop_screen_info();

 private:
  const ConfigManager& settings_;
  FeatureGuard& guard_;
  ScreenInfoCard& card_;
  const ReaderTools tools_;
  Worker worker_;
};

}  // namespace corvane
