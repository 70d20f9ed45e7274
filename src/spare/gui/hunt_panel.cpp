#include "spare/gui/hunt_panel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"
#include "spare/gui/dark_palette.h"
#include "spare/gui/hunt_settings.h"

namespace corvane {
namespace {

constexpr const char* NO_VALUE = "---%";

void set_bar_colors(QProgressBar& bar, theme::BarColors colors) {
  QPalette palette = bar.palette();
  palette.setColor(QPalette::Base, QColor(to_qt(colors.trough)));
  palette.setColor(QPalette::Highlight, QColor(to_qt(colors.bar)));
  bar.setPalette(palette);
}

QProgressBar* make_bar(theme::BarColors colors) {
  auto* bar = new QProgressBar;
  bar->setTextVisible(false);
  bar->setValue(0);
  set_bar_colors(*bar, colors);
  return bar;
}

void fill(QProgressBar& bar, std::optional<double> fraction) {
  bar.setValue(static_cast<int>(std::lround(100 * std::clamp(fraction.value_or(0), 0.0, 1.0))));
}

double read_threshold(const WindowSettings& settings) {
  constexpr double HALF = 0.5;
  const double level = read_real(setting_or(settings, "thresholds.hp_potion", HALF)).value_or(HALF);
  return std::clamp(100 * level, 1.0, 100.0);
}

}  // namespace

HuntPanel::HuntPanel(const WindowSettings& settings, const SettingReport& report, Actions actions)
    : QGroupBox("自動練功"),
      threshold_percent_(read_threshold(settings)),
      state_label_(make_label(state_)),
      running_label_(make_label("")),
      start_(make_btn("開始",
                      [this, start = std::move(actions.start)] {
                        apply_running(true);
                        if (start) start();
                      })),
      stop_(make_btn("停止",
                     [this, stop = std::move(actions.stop)] {
                       apply_running(false);
                       if (stop) stop();
                     })),
      full_hunt_(make_switch("完整練功（未勾選只補血）",
                             [this, report](bool) { report("hunt_mode", hunt_mode()); })),
      detection_(make_choice([this, report] { report("detection.method", detection_method()); })),
      hp_text_(make_label(NO_VALUE)),
      hp_bar_(make_bar(theme::HP_SAFE)),
      mp_text_(make_label(NO_VALUE)),
      mp_bar_(make_bar(theme::MP)) {
  constexpr const char* METHOD_NAMES[] = {"自動", "YOLO", "動態", "動態與名稱"};
  for (std::size_t i = 0; i < DETECTION_METHODS.size(); ++i) {
    detection_->addItem(METHOD_NAMES[i], to_qt(DETECTION_METHODS[i]));
  }

  QGridLayout* rows = make_rows(this);
  rows->addLayout(make_row({state_label_, running_label_, start_, stop_}), 0, 0, 1, 3);
  rows->addWidget(full_hunt_, 1, 0, 1, 3);
  rows->addWidget(make_caption("偵測方式：", detection_), 2, 0);
  rows->addWidget(detection_, 2, 1);
  rows->addWidget(make_caption("HP：", hp_bar_), 3, 0);
  rows->addWidget(hp_bar_, 3, 1);
  rows->addWidget(hp_text_, 3, 2);
  rows->addWidget(make_caption("MP：", mp_bar_), 4, 0);
  rows->addWidget(mp_bar_, 4, 1);
  rows->addWidget(mp_text_, 4, 2);
  apply_running(false);
}

void HuntPanel::show_state(const std::string& name) {
  post_to(this, [this, state = trim(name)] {
    state_ = state.empty() ? "IDLE" : state;
    refresh_state();
  });
}

void HuntPanel::show_running(bool running) {
  post_to(this, [this, running] { apply_running(running); });
}

void HuntPanel::show_hp(std::optional<double> fraction, const StatDetail& detail) {
  post_to(this, [this, fraction, detail] {
    hp_text_->setText(to_qt(format_stat_display(fraction, detail)));
    fill(*hp_bar_, fraction);
    set_hp_look(alarm_.look(fraction, threshold_percent_));
  });
}

void HuntPanel::show_mp(std::optional<double> fraction, const StatDetail& detail) {
  post_to(this, [this, fraction, detail] {
    mp_text_->setText(to_qt(format_stat_display(fraction, detail)));
    fill(*mp_bar_, fraction);
  });
}

void HuntPanel::show_hunt_mode(const std::string& mode) {
  post_to(this, [this, full = normalize_hunt_mode(mode) == "full"] { show_on_switch(*full_hunt_, full); });
}

void HuntPanel::show_detection_method(const std::string& method) {
  post_to(this, [this, code = to_qt(normalize_detection_method(method))] {
    detection_->setCurrentIndex(detection_->findData(code));
  });
}

std::string HuntPanel::hunt_mode() const {
  return full_hunt_->isChecked() ? "full" : "heal_only";
}

std::string HuntPanel::detection_method() const {
  return detection_->currentData().toString().toStdString();
}

void HuntPanel::apply_running(bool running) {
  running_ = running;
  start_->setEnabled(!running);
  stop_->setEnabled(running);
  full_hunt_->setEnabled(!running);
  refresh_state();
}

void HuntPanel::refresh_state() {
  state_label_->setText(to_qt(state_));
  set_label_color(state_label_, hunt_state_color(running_, state_));
  running_label_->setText(running_ ? "執行中" : "已停止");
  set_label_color(running_label_, running_ ? TextColor::Success : TextColor::Muted);
}

void HuntPanel::set_hp_look(HpLook look) {
  const auto apply = [this](theme::BarColors bar, TextColor text) {
    set_bar_colors(*hp_bar_, bar);
    set_label_color(hp_text_, text);
  };
  switch (look) {
    case HpLook::Unknown:
      return apply(theme::HP_SAFE, TextColor::Muted);
    case HpLook::Safe:
      return apply(theme::HP_SAFE, TextColor::Info);
    case HpLook::Warning:
      return apply(theme::HP_WARNING, TextColor::Warning);
    case HpLook::Danger:
      return apply(theme::HP_DANGER, TextColor::Danger);
  }
}

}  // namespace corvane
