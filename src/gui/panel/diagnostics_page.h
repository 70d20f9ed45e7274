#pragma once

#include <QWidget>
#include <functional>

#include "features/diagnosis/key_test_card.h"
#include "features/diagnosis/readiness_card.h"
#include "features/memory/one_click_card.h"
#include "gui/points/points_panel.h"

namespace corvane {

// "診斷資訊" of the developer window: why input does or doesn't reach the game.
class DiagnosticsPage : public QWidget {
 public:
  // The saved points are shown with `points` only. `clicking_changed` hears of a click on one of them.
  DiagnosticsPage(bool points, std::function<void(bool clicking)> clicking_changed);

  ReadinessCard& readiness_card() { return *readiness_; }
  KeyTestCard& key_test_card() { return *key_test_; }
  OneClickSpeedCard& one_click_speed_card() { return *speed_; }
  PointsPanel& points_panel() { return *points_; }

 private:
  ReadinessCard* readiness_;
  KeyTestCard* key_test_;
  OneClickSpeedCard* speed_;
  PointsPanel* points_;
};

}  // namespace corvane
