#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <string>

#include "src/gui/page_context.h"
#include "src/gui/widgets.h"

namespace corvane {

// "一鍵話卷記憶速度調整": the time between the steps of a one-click run.
class OneClickSpeedPanel : public QGroupBox, public OneClickSpeedCard {
 public:
  OneClickSpeedPanel(PageContext context, int interval_ms);

  void update_one_click_speed_status(std::string text) override;

 private:
  void apply();

  PageContext context_;
  QLineEdit* interval_;
  StatusLine* status_;
};

}  // namespace corvane
