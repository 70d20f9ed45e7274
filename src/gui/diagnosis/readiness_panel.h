#pragma once

#include <QGroupBox>
#include <utility>

#include "features/diagnosis/readiness_card.h"
#include "gui/widgets.h"

namespace corvane {

// "環境診斷與修復": diagnoses, installs and repairs what carries the input, and tells how it is.
class ReadinessPanel : public QGroupBox, public ReadinessCard {
 public:
  ReadinessPanel();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(ReadinessCardState state) override;

 private:
  struct Button;
  QPushButton* make_action(const Button& button);
  void apply(const ReadinessCardState& state);

  Actions actions_;
  QLabel* purpose_;
  QPushButton* diagnose_;
  QPushButton* install_;
  QPushButton* repair_;
  StatusLine* status_;
  QLabel* details_;
};

}  // namespace corvane
