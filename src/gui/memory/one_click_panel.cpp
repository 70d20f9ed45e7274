#include "gui/memory/one_click_panel.h"

#include <QGridLayout>
#include <algorithm>
#include <utility>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "gui/memory/point_dialog.h"

namespace corvane {
namespace {

std::string progress_text(int current_index, int total, const std::string& name, const std::string& state) {
  const std::string target = trim(name);
  const std::string stage = trim(state);
  return "目前：" + std::to_string(std::max(0, current_index)) + "/" + std::to_string(std::max(0, total)) +
         " - " + (target.empty() ? "-" : target) + (stage.empty() ? "" : "（" + stage + "）");
}

void fill(QComboBox* choice, const std::vector<std::string>& texts, const std::string& selected) {
  choice->clear();
  for (const std::string& text : texts) choice->addItem(to_qt(text));
  choice->setCurrentIndex(texts.empty() ? -1 : std::max(0, choice->findText(to_qt(selected))));
}

}  // namespace

OneClickPanel::OneClickPanel(std::function<void(bool)> running_changed)
    : QGroupBox("一鍵話卷記憶"), running_changed_(std::move(running_changed)) {
  setAccessibleName(title());
  profile_ = make_choice([this] { load_points(); });
  start_point_ = make_choice();
  select_button_ = make_btn(
      "勾選座標", [this] { choose_points(); }, 10);
  start_button_ = make_main_btn(
      "開始", [this] { start(); }, 8);
  stop_button_ = make_btn(
      "停止", [this] { stop(); }, 8);
  stop_button_->setEnabled(false);
  selection_hint_ = make_label(selection_.hint(), TextColor::Muted);
  progress_ = new ElidedLabel("目前：0/0");
  set_label_color(progress_, TextColor::Info);
  status_ = new StatusLine;
  QLabel* description =
      make_paragraph("流程：依序點擊話卷座標並快速記憶地點；ESC 可隨時中止。", TextColor::Muted);

  QGridLayout* grid = make_rows(this);
  grid->addWidget(description, 0, 0, 1, 3);
  grid->addWidget(make_caption("話卷版本：", profile_), 1, 0);
  grid->addWidget(profile_, 1, 1);
  grid->addWidget(select_button_, 1, 2, Qt::AlignLeft);
  grid->addWidget(make_caption("起始筆：", start_point_), 2, 0);
  grid->addWidget(start_point_, 2, 1);
  auto* buttons = new QHBoxLayout;
  buttons->addWidget(start_button_);
  buttons->addWidget(stop_button_);
  grid->addLayout(buttons, 2, 2, Qt::AlignLeft);
  grid->addWidget(selection_hint_, 3, 0, 1, 3);
  grid->addWidget(progress_, 4, 0, 1, 3);
  grid->addWidget(status_, 5, 0, 1, 3);
}

void OneClickPanel::set_locked(bool locked) {
  for (QWidget* control : {static_cast<QWidget*>(profile_), static_cast<QWidget*>(start_point_),
                           static_cast<QWidget*>(select_button_), static_cast<QWidget*>(start_button_)}) {
    control->setEnabled(!locked);
  }
}

void OneClickPanel::show_profiles(std::vector<std::string> labels, std::string selected) {
  post_to(this, [this, labels = std::move(labels), selected = trim(selected)] {
    fill(profile_, labels, selected);
  });
}

void OneClickPanel::show_points(std::vector<std::string> points, std::string profile_label) {
  post_to(this, [this, points = std::move(points), label = std::move(profile_label)] {
    selection_.show(points, label);
    start_point_->clear();
    refresh_selection();
  });
}

void OneClickPanel::show_progress(int current_index, int total, std::string name, std::string stage) {
  post_to(this, [this, text = progress_text(current_index, total, name, stage)] {
    progress_->setText(to_qt(text));
  });
}

void OneClickPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void OneClickPanel::apply(const CardState& state) {
  running_changed_(state.running);
  stop_button_->setEnabled(state.running);
  status_->show_status(state.status);
}

void OneClickPanel::load_points() {
  if (!actions_.load_points) {
    status_->show_status(danger("未綁定載入 callback"));
    return;
  }
  run_guarded(
      "載入一鍵記憶座標失敗", [this] { actions_.load_points(trim(profile_->currentText().toStdString())); },
      [this] { status_->show_status(danger("載入失敗")); });
}

void OneClickPanel::choose_points() {
  if (selection_.options().empty()) {
    status_->show_status(info("請先載入座標"));
    return;
  }
  open_point_dialog(window(), selection_.options(), selection_.selected(),
                    [this](const std::set<int>& chosen, int total) {
                      selection_.select(chosen);
                      refresh_selection();
                      status_->show_status(
                          info("已更新勾選：" + std::to_string(chosen.size()) + "/" + std::to_string(total)));
                    });
}

void OneClickPanel::start() {
  if (selection_.selected().empty()) {
    status_->show_status(info("請先勾選至少一筆座標"));
    return;
  }
  if (!actions_.start) {
    status_->show_status(danger("未綁定開始 callback"));
    return;
  }
  reset_progress();
  apply({warning("執行中"), true});
  leave_entries(*this);
  const int start_index =
      extract_one_click_option_index(start_point_->currentText().toStdString()).value_or(1);
  run_guarded(
      "啟動一鍵記憶失敗",
      [&] {
        actions_.start({start_index, selection_.selected()});
      },
      [this] { apply({danger("啟動失敗")}); });
}

void OneClickPanel::stop() {
  if (!actions_.stop) {
    status_->show_status(danger("未綁定停止 callback"));
    return;
  }
  run_guarded("停止一鍵記憶失敗", actions_.stop, [this] { status_->show_status(danger("停止失敗")); });
}

void OneClickPanel::refresh_selection() {
  reset_progress();
  const std::string start_point = start_point_->currentText().toStdString();
  fill(start_point_, selection_.selected_options(), start_point);
  selection_hint_->setText(to_qt(selection_.hint()));
  set_label_color(selection_hint_, selection_.nothing_selected() ? TextColor::Danger : TextColor::Muted);
}

void OneClickPanel::reset_progress() {
  progress_->setText("目前：0/" + QString::number(selection_.options().size()));
}

}  // namespace corvane
