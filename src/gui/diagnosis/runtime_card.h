#pragma once

#include <QGroupBox>
#include <utility>

#include "features/diagnosis/runtime_card.h"
#include "gui/widgets.h"

namespace corvane {

// "環境診斷與修復": diagnoses, installs and repairs what carries the input, and tells how it is.
class RuntimeCardWidget : public QGroupBox, public RuntimeCard {
 public:
  RuntimeCardWidget();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(RuntimeCardState state) override;

 private:
  struct Button;
  QPushButton* make_action(const Button& button);
  void apply(const RuntimeCardState& state);

  Actions actions_;
  QLabel* purpose_;
  QPushButton* diagnose_;
  QPushButton* install_;
  QPushButton* repair_;
  StatusLine* status_;
  QLabel* details_;
};

}  // namespace corvane
