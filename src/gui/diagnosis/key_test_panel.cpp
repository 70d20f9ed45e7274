#include "gui/diagnosis/key_test_panel.h"

#include <chrono>

#include "gui/diagnosis/key_choice.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr int DEFAULT_HOLD_MS = 200;

}  // namespace

KeyTestPanel::KeyTestPanel()
    : QGroupBox("按鍵送出方式診斷"),
      key_(make_key_choice()),
      hold_(make_entry(std::to_string(DEFAULT_HOLD_MS), 6)),
      start_(make_btn("開始診斷", [this] { diagnose(); })),
      status_(new StatusLine),
      details_(make_paragraph("", TextColor::Muted)) {
  // The marks of the results line up.
  QFont font = details_->font();
  font.setFamilies({"Consolas", "Noto Sans Mono CJK TC", "monospace"});
  details_->setFont(font);

  auto* layout = new QVBoxLayout(this);
  layout->addWidget(
      make_paragraph("用途：測試遊戲能接受哪種按鍵送出方式（請先開啟遊戲並切到遊戲視窗）", TextColor::Muted));
  layout->addLayout(
      make_row({make_caption("測試按鍵：", key_), key_, make_caption("hold(ms)：", hold_), hold_, start_}));
  layout->addWidget(status_);
  layout->addWidget(details_);
  details_->hide();
}

void KeyTestPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] {
    status_->show_status(state.status);
    start_->setEnabled(!state.running);
  });
}

void KeyTestPanel::show_details(std::string text) {
  post_to(this, [this, text = std::move(text)] {
    details_->setText(to_qt(text));
    details_->setVisible(!text.empty());
  });
}

void KeyTestPanel::diagnose() {
  if (!actions_.diagnose) return status_->show_status(info("未綁定診斷 callback"));
  const std::string key = chosen_key(*key_);
  const std::chrono::milliseconds hold(read_int(hold_->text().toStdString()).value_or(DEFAULT_HOLD_MS));
  run_guarded(
      "按鍵送出診斷失敗", [&] { actions_.diagnose(key, hold); },
      [this] { status_->show_status(danger("診斷失敗")); });
}

}  // namespace corvane
