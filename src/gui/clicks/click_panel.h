#pragma once

#include <QCheckBox>
#include <QGroupBox>
#include <utility>

#include "features/clicks/hold_f4_card.h"
#include "gui/clicks/auto_click_controls.h"

namespace corvane {

// "左鍵連點 / 自動撿物(F4)": a box to tick for each.
class ClickPanel : public QGroupBox, public HoldF4Card {
 public:
  explicit ClickPanel(AutoClickControls& auto_click);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;

 private:
  void apply(const CardState& state);
  void switch_f4(bool on);

  Actions actions_;
  QCheckBox* hold_f4_;
  StatusLine* hold_f4_status_;
};

}  // namespace corvane
