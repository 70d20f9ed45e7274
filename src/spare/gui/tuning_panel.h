#pragma once

#include <QPushButton>
#include <QWidget>

#include "gui/window_settings.h"

namespace corvane {

// Paces and ranges of hunting, behind a button that unfolds them.
class TuningPanel : public QWidget {
 public:
  TuningPanel(const WindowSettings& settings, const SettingReport& report);

 private:
  void unfold(bool shown);

  QPushButton* toggle_;
  QWidget* sliders_;
};

}  // namespace corvane
