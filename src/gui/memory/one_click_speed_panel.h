#pragma once

#include <QGroupBox>
#include <QLineEdit>

#include "gui/page_context.h"
#include "gui/widgets.h"

namespace corvane {

// "一鍵話卷記憶速度調整": the time between the steps of a one-click run.
class OneClickSpeedPanel : public QGroupBox {
 public:
  OneClickSpeedPanel(PageContext context, int interval_ms);

 private:
  void apply();

  PageContext context_;
  QLineEdit* interval_;
  StatusLine* status_;
};

}  // namespace corvane
