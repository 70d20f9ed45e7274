#include "gui/diagnosis/runtime_card.h"

#include <QVBoxLayout>
#include <utility>

#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr StatusWord STATUS_WORDS[] = {
    {"失敗", TextColor::Danger},  {"未綁定", TextColor::Danger},  {"未就緒", TextColor::Danger},
    {"缺少", TextColor::Danger},  {"修復中", TextColor::Warning}, {"診斷中", TextColor::Warning},
    {"完成", TextColor::Success}, {"可送出", TextColor::Success},
};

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

RuntimeCardWidget::RuntimeCardWidget()
    : QGroupBox("環境診斷與修復"),
      purpose_(make_label(purpose_text(InputBackend::Interception), TextColor::Muted)),
      status_(new StatusLine(STATUS_WORDS)),
      details_(make_label("", TextColor::Muted)) {
  auto* layout = new QVBoxLayout(this);
  for (QLabel* label : {purpose_, static_cast<QLabel*>(status_), details_}) {
    label->setWordWrap(true);
    layout->addWidget(label);
  }
}

void RuntimeCardWidget::show(RuntimeCardState state) {
  post_to(this, [this, state = std::move(state)] {
    status_->show_status(state.status);
    if (state.repairing) status_->set_color(TextColor::Warning);
    details_->setText(to_qt(state.details));
    if (state.backend) purpose_->setText(to_qt(purpose_text(*state.backend)));
  });
}

}  // namespace corvane
