#include "gui/diagnosis/readiness_panel.h"

#include <functional>
#include <string_view>

#include "gui/guard.h"

namespace corvane {
namespace {

std::string_view purpose_text(InputBackend backend) {
  switch (backend) {
    case InputBackend::SendInput:
      return "用途：檢查標準輸入模式（SendInput）的可用狀態。";
    case InputBackend::Vhf:
      return "用途：檢查 ARM64 相容輸入模式（VHF）的可用狀態。";
    case InputBackend::Interception:
      break;
  }
  return "用途：檢查高相容輸入模式（Interception）的初始化、安裝與修復狀態。";
}

}  // namespace

struct ReadinessPanel::Button {
  const char* caption;
  std::function<void()> Actions::*action;
  Status busy;
  const char* failure;
  const char* failure_log;
  const char* unbound;
};

ReadinessPanel::ReadinessPanel()
    : QGroupBox("環境診斷與修復"),
      purpose_(make_paragraph("", TextColor::Muted)),
      diagnose_(make_action({"重新診斷", &Actions::diagnose, warning("診斷中"), "診斷失敗",
                             "執行環境診斷失敗", "未綁定診斷 callback"})),
      install_(make_action({"安裝高相容輸入模式", &Actions::install_interception, info("安裝中"), "安裝失敗",
                            "執行 Interception 安裝失敗", "未綁定安裝 callback"})),
      repair_(make_action({"執行修復", &Actions::repair, warning("修復中"), "修復失敗", "執行環境修復失敗",
                           "未綁定修復 callback"})),
      status_(new StatusLine),
      details_(make_paragraph("", TextColor::Muted)) {
  auto* layout = new QVBoxLayout(this);
  layout->addWidget(purpose_);
  layout->addLayout(make_row({diagnose_, install_, repair_}));
  layout->addWidget(status_);
  layout->addWidget(details_);
  apply({.backend = InputBackend::Interception});
}

QPushButton* ReadinessPanel::make_action(const Button& button) {
  return make_btn(button.caption, [this, button] {
    const std::function<void()>& action = actions_.*button.action;
    if (!action) return status_->show_status(danger(button.unbound));
    status_->show_status(button.busy);
    status_->repaint();  // a diagnosis keeps the window's thread until its end
    run_guarded(button.failure_log, action, [&] { status_->show_status(danger(button.failure)); });
  });
}

void ReadinessPanel::show(ReadinessCardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void ReadinessPanel::apply(const ReadinessCardState& state) {
  status_->show_status(state.status);
  if (state.repairing) status_->set_color(TextColor::Warning);
  details_->setText(to_qt(state.details));
  for (QPushButton* button : {diagnose_, install_, repair_}) button->setEnabled(!state.repairing);
  if (state.backend) {
    purpose_->setText(to_qt(purpose_text(*state.backend)));
    install_->setVisible(*state.backend == InputBackend::Interception);
  }
}

}  // namespace corvane
