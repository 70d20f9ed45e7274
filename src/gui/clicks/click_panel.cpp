#include "gui/clicks/click_panel.h"

#include <QGridLayout>

#include "gui/guard.h"

namespace corvane {
ClickPanel::ClickPanel(AutoClickControls& auto_click) : QGroupBox("左鍵連點 / 自動撿物(F4)") {
  QCheckBox* const clicking =
      make_switch("啟用連點", [&](bool on) { on ? auto_click.start_as_typed() : auto_click.stop(); });
  auto_click.on_running([=](bool running) { show_on_switch(*clicking, running); });
  QLineEdit* const interval = auto_click.make_interval_entry();
  StatusLine* const status = auto_click.make_status_line();
  hold_f4_ = make_switch("啟用 F4", [this](bool on) { switch_f4(on); });
  hold_f4_status_ = new StatusLine(info("按住 F4：未啟動"));

  auto* rows = new QGridLayout(this);
  rows->setColumnStretch(3, 1);
  rows->addWidget(clicking, 0, 0);
  rows->addWidget(make_caption("間隔(秒)：", interval), 0, 1);
  rows->addWidget(interval, 0, 2);
  // Its longest text needs a line for itself; a second one would move the page under the pointer.
  rows->addWidget(status, 1, 0, 1, 4);
  rows->addWidget(hold_f4_, 2, 0);
  rows->addWidget(hold_f4_status_, 2, 1, 1, 3);
}

void ClickPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void ClickPanel::apply(const CardState& state) {
  show_on_switch(*hold_f4_, state.running);
  hold_f4_status_->show_status(state.status);
}

void ClickPanel::switch_f4(bool on) {
  const auto& action = on ? actions_.start : actions_.stop;
  if (!action) return apply({info("按住 F4：未綁定 callback")});
  run_guarded("切換按住 F4 失敗", action, [this] { apply({info("按住 F4：已停止")}); });
}

}  // namespace corvane
