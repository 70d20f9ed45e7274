#include "spare/gui/tuning_panel.h"

#include <cmath>

#include "gui/guard.h"
#include "gui/widgets.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

struct Tuning {
  const char* caption;
  const char* key;
  double low;
  double high;
  double step;
  int decimals;
  const char* hint;
};

constexpr Tuning TUNINGS[] = {
    {"喝水等待 (秒)", "timing.heal_wait", 0.0, 3.0, 0.1, 1, "補血動作最小間隔；每次只送一次補血鍵。"},
    {"延遲最小 (秒)", "input.delay_min", 0.01, 0.5, 0.01, 2, "每次滑鼠/按鍵動作的最小間隔。"},
    {"延遲最大 (秒)", "input.delay_max", 0.05, 1.0, 0.01, 2, "每次滑鼠/按鍵動作的最大間隔。"},
    {"自動施法間隔 (秒)", "input.test_sequence_step_delay_sec", 0.0, 2.0, 0.05, 2, "數值越小，施法越快。"},
    {"搜尋走動半徑 (px)", "movement.search_move_radius_px", 10, 500, 5, 0,
     "搜尋無怪時，角色附近隨機走動半徑。"},
    {"鎖定重抓半徑 (px)", "thresholds.target_reacquire_radius", 30, 300, 5, 0,
     "攻擊中同名怪重鎖的最大容忍距離。"},
    {"循環 FPS", "timing.main_loop_fps", 1, 30, 1, 0, "每秒決策次數；越高反應越快但 CPU 使用率會上升。"},
};

// Sliders move in whole steps.
double value_at(const Tuning& tuning, int step) {
  const double digits = std::pow(10, tuning.decimals);
  return std::round((tuning.low + step * tuning.step) * digits) / digits;
}

void add_slider(QGridLayout& rows, const Tuning& tuning, const WindowSettings& settings,
                const SettingReport& report) {
  QLabel* shown = make_label("");
  const auto show = [&tuning, shown](double value) {
    shown->setText(QString::number(value, 'f', tuning.decimals));
  };
  const auto steps = static_cast<int>(std::lround((tuning.high - tuning.low) / tuning.step));
  QSlider* slider = make_slider(0, steps, [&tuning, show, report](int step) {
    const double value = value_at(tuning, step);
    show(value);
    report(tuning.key, value);
  });
  const double first = read_real(setting_or(settings, tuning.key, tuning.low)).value_or(tuning.low);
  show_on_slider(*slider, (first - tuning.low) / tuning.step);
  show(first);  // also where the slider doesn't reach

  const int row = rows.rowCount();
  rows.addWidget(make_caption(tuning.caption, slider), row, 0);
  rows.addWidget(slider, row, 1);
  rows.addWidget(shown, row, 2);
  rows.addWidget(make_paragraph(tuning.hint, TextColor::Muted), row + 1, 0, 1, 3);
}

}  // namespace

TuningPanel::TuningPanel(const WindowSettings& settings, const SettingReport& report)
    : toggle_(make_btn("", [this] { unfold(sliders_->isHidden()); })), sliders_(new QWidget) {
  QGridLayout* rows = make_rows(sliders_);
  for (const Tuning& tuning : TUNINGS) add_slider(*rows, tuning, settings, report);

  constexpr std::string_view HOLD_KEY = "timing.heal_use_hold";
  QCheckBox* hold = make_switch("連續按住喝水鍵", [report, HOLD_KEY](bool on) { report(HOLD_KEY, on); });
  show_on_switch(*hold, read_truth(setting_or(settings, HOLD_KEY, false)));
  rows->addWidget(hold, rows->rowCount(), 0, 1, 3);
  rows->addWidget(make_paragraph("勾選後才啟用按住喝水鍵；未勾選為一般連按。", TextColor::Muted),
                  rows->rowCount(), 0, 1, 3);

  auto* layout = new QVBoxLayout(this);
  layout->addLayout(make_row({toggle_}));
  layout->addWidget(sliders_);
  unfold(false);
}

void TuningPanel::unfold(bool shown) {
  sliders_->setVisible(shown);
  toggle_->setText(shown ? "▼ 收合設定" : "▶ 展開設定");
}

}  // namespace corvane
