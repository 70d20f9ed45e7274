#pragma once

#include <QGroupBox>
#include <QLabel>

#include "features/diagnosis/runtime_card.h"

namespace corvane {

class StatusLine;

class RuntimeCardWidget : public QGroupBox, public RuntimeCard {
 public:
  RuntimeCardWidget();

  void bind(Actions) override {}
  void show(RuntimeCardState state) override;

 private:
  QLabel* purpose_;
  StatusLine* status_;
  QLabel* details_;
};

}  // namespace corvane
