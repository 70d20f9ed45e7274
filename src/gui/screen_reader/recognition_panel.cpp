#include "gui/screen_reader/recognition_panel.h"

#include <algorithm>

#include "gui/guard.h"
#include "gui/typed_interval.h"

namespace corvane {
namespace {

constexpr const char* READING = "即時文字辨識：辨識中";
constexpr const char* STOPPED = "即時文字辨識：已停止";
const QString LATEST_TEXT = "最新文字：";

}  // namespace

RecognitionPanel::RecognitionPanel(std::function<void(std::string)> tell)
    : QGroupBox("文字辨識"),
      area_status_(new StatusLine(muted("文字辨識：待命"))),
      interval_(make_entry("0.5", 6)),
      status_(new StatusLine(muted("即時文字辨識：未啟動"))),
      text_(make_paragraph((LATEST_TEXT + "-").toStdString(), TextColor::Info)) {
  const auto trial = [this, tell = std::move(tell)](std::function<void()> Actions::*action,
                                                    const char* failure) {
    return [this, tell, action, failure] {
      if (actions_.*action) run_guarded(failure, actions_.*action, [&] { tell(failure); });
    };
  };
  auto* mark_area = make_btn("框選文字區", trial(&Actions::mark_area, "校正選單 OCR 失敗"), 14);
  auto* test = make_btn("測試文字辨識", trial(&Actions::test, "測試選單 OCR 失敗"), 12);
  start_ = make_btn(
      "開始即時文字辨識", [this] { start(); }, 12);
  stop_ = make_btn(
      "停止即時文字辨識", [this] { stop(); }, 12);
  stop_->setEnabled(false);

  auto* rows = new QVBoxLayout(this);
  rows->addLayout(make_row({mark_area, test}));
  rows->addWidget(area_status_);
  rows->addWidget(make_label("即時文字辨識（連續辨識）"));
  rows->addWidget(make_paragraph("步驟：1 框選文字區 2 開始即時文字辨識 3 看最新文字", TextColor::Muted));
  rows->addLayout(make_row({make_caption("間隔(秒)：", interval_), interval_, start_, stop_}));
  rows->addWidget(status_);
  rows->addWidget(text_);
}

void RecognitionPanel::start() {
  // In this order, so that no number (NaN) gives the shortest.
  const double interval_sec = std::max(0.1, read_typed_interval(interval_->text().toStdString(), 0.5));
  interval_->setText(to_qt(interval_text(interval_sec)));
  leave_entries(*this);
  if (!actions_.start) return apply({danger("即時文字辨識：未綁定 callback")});
  apply({success(READING), true});
  run_guarded(
      "啟動即時文字辨識失敗", [&] { actions_.start(interval_sec); },
      [this] { apply({warning("即時文字辨識：啟動失敗")}); });
}

void RecognitionPanel::stop() {
  Status status = status_->status() == READING ? muted(STOPPED) : warning(status_->status());
  if (actions_.stop) {
    run_guarded("停止即時文字辨識失敗", actions_.stop, [&] { status = warning("即時文字辨識：停止失敗"); });
  }
  apply({std::move(status)});
}

void RecognitionPanel::apply(const CardState& state) {
  start_->setEnabled(!state.running);
  interval_->setEnabled(!state.running);
  stop_->setEnabled(state.running);
  status_->show_status(state.status);
  // Only a text that was read outlives the run.
  const QString nothing = LATEST_TEXT + "-";
  const QString waiting = LATEST_TEXT + "等待中";
  if (text_->text() == (state.running ? nothing : waiting)) text_->setText(state.running ? waiting : nothing);
}

void RecognitionPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void RecognitionPanel::show_text(std::string text) {
  const QString trimmed = to_qt(text).trimmed();
  post_to(this, [this, shown = LATEST_TEXT + (trimmed.isEmpty() ? "-" : trimmed)] { text_->setText(shown); });
}

void RecognitionPanel::show_area_status(Status status) {
  post_to(this, [this, status = std::move(status)] { area_status_->show_status(status); });
}

}  // namespace corvane
