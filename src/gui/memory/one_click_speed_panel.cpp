#include "gui/memory/one_click_speed_panel.h"

#include <QHBoxLayout>
#include <QVBoxLayout>
#include <algorithm>
#include <utility>

#include "base/text_utils.h"
#include "features/memory/one_click_timing.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"

namespace corvane {
OneClickSpeedPanel::OneClickSpeedPanel() : QGroupBox("一鍵話卷記憶速度調整") {
  interval_ = make_entry({}, 8);
  connect(interval_, &QLineEdit::returnPressed, this,
          [this] { run_guarded("套用一鍵記憶速度失敗", [this] { apply(); }); });
  status_ = new StatusLine;

  auto* row =
      make_row({make_caption("間隔(ms)：", interval_), interval_, make_btn("套用速度", [this] { apply(); })});
  QLabel* purpose = make_paragraph("用途：調整一鍵話卷記憶每個動作間隔（同時套用到點擊後等待與每筆間隔）",
                                   TextColor::Muted);
  auto* layout = new QVBoxLayout(this);
  layout->addWidget(purpose);
  layout->addLayout(row);
  layout->addWidget(status_);
}

void OneClickSpeedPanel::show_interval(int interval_ms) {
  post_to(this, [this, shown = std::to_string(interval_ms)] {
    interval_->setText(to_qt(shown));
    status_->show_status(info("目前間隔：" + shown + " ms"));
  });
}

void OneClickSpeedPanel::apply() {
  const std::string text = trim(interval_->text().toStdString());
  if (text.empty()) {
    status_->show_status(danger("套用失敗：請輸入速度（ms）"));
    return;
  }
  const std::optional<std::int64_t> typed = read_whole(text);
  if (!typed) {
    status_->show_status(danger("套用失敗：速度需為整數（ms）"));
    return;
  }
  const std::int64_t interval = std::clamp(*typed, ONE_CLICK_INTERVAL_MS.low, ONE_CLICK_INTERVAL_MS.high);
  interval_->setText(QString::number(interval));
  if (!actions_.set_interval) {
    status_->show_status(info("未綁定設定 callback"));
    return;
  }
  const bool kept = actions_.set_interval(interval);
  status_->show_status(
      success("已套用：" + std::to_string(interval) + " ms" + (kept ? "" : "（僅本次有效）")));
}

}  // namespace corvane
