#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <utility>

#include "features/memory/one_click_card.h"
#include "gui/widgets.h"

namespace corvane {

// "一鍵話卷記憶速度調整": the time between the steps of a one-click run.
class OneClickSpeedPanel : public QGroupBox, public OneClickSpeedCard {
 public:
  OneClickSpeedPanel();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show_interval(int interval_ms) override;

 private:
  void apply();

  Actions actions_;
  QLineEdit* interval_;
  StatusLine* status_;
};

}  // namespace corvane
