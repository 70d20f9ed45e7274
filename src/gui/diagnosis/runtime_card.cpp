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

RuntimeCardWidget::RuntimeCardWidget(InputBackend backend)
    : QGroupBox("環境診斷與修復"),
      purpose_(make_label(purpose_text(backend), TextColor::Muted)),
      status_(new StatusLine(STATUS_WORDS)),
      details_(make_label("", TextColor::Muted)) {
  auto* layout = new QVBoxLayout(this);
  for (QLabel* label : {purpose_, static_cast<QLabel*>(status_), details_}) {
    label->setWordWrap(true);
    layout->addWidget(label);
  }
}

void RuntimeCardWidget::update_runtime_diagnostic_status(std::string text) {
  post_to(this, [this, text = std::move(text)] { status_->show_status(text); });
}

void RuntimeCardWidget::update_runtime_diagnostic_details(std::string text) {
  post_to(this, [this, text = std::move(text)] { details_->setText(to_qt(text)); });
}

void RuntimeCardWidget::update_backend_type(InputBackend backend) {
  post_to(this, [this, backend] { purpose_->setText(to_qt(purpose_text(backend))); });
}

void RuntimeCardWidget::set_runtime_repair_running(bool running) {
  post_to(this, [this, running] {
    if (running) {
      status_->set_color(TextColor::Warning);
    } else if (status_->status() == "修復中") {
      status_->show_status("待命");
    }
  });
}

}  // namespace corvane
