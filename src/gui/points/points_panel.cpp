#include "gui/points/points_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* NO_CURRENT_POINT = "固定座標：未設定";

std::string current_point_text(const ClickPoint& point) {
  if (!point.is_set()) return NO_CURRENT_POINT;
  return fmt::format("固定座標：({}, {}) [{}]", point.x, point.y,
                     point.relative_to_window ? "相對遊戲視窗" : "螢幕絕對座標");
}

std::string text_of(const QLineEdit& entry) {
  return trim(entry.text().toStdString());
}

}  // namespace

PointsPanel::PointsPanel(std::function<void(bool)> clicking_changed)
    : QGroupBox("文字搜尋點擊"),
      clicking_changed_(std::move(clicking_changed)),
      status_(new StatusLine),
      capture_(make_btn("擷取目前滑鼠座標(3秒)", [this] { capture(); })),
      current_(make_label(NO_CURRENT_POINT, TextColor::Muted)),
      choice_(make_choice([this] { edit_chosen(); })),
      name_(make_entry()),
      x_(make_entry({}, 8)),
      y_(make_entry({}, 8)),
      relative_(new QCheckBox("相對遊戲視窗")) {
  relative_->setChecked(true);
  auto* click_button = make_btn("左鍵點擊", [this] { click(); });
  auto* apply_button = make_btn("套用", [this] { act_on_point(&Actions::apply, "未綁定清單套用 callback"); });
  auto* update_button = make_btn("更新", [this] { update(); });
  auto* remove_button =
      make_btn("刪除", [this] { act_on_point(&Actions::remove, "未綁定清單刪除 callback"); });
  auto* export_button = make_btn("匯出TXT", [this] { export_all(); });
  used_by_click_ = {click_button, choice_,       name_,         x_,           y_, relative_,
                    apply_button, update_button, remove_button, export_button};

  QGridLayout* grid = make_rows(this);
  int row = 0;
  const auto add_line = [&](auto* line) {
    if constexpr (std::is_base_of_v<QWidget, std::remove_pointer_t<decltype(line)>>) {
      grid->addWidget(line, row++, 0, 1, 3);
    } else {
      grid->addLayout(line, row++, 0, 1, 3);
    }
  };
  const auto add_control = [&](const char* caption, QWidget* control) {
    grid->addWidget(make_caption(caption, control), row, 0);
    grid->addWidget(control, row++, 1);
  };
  add_line(make_paragraph("流程：擷取座標 -> 存入清單 -> 選擇編號 -> 左鍵點擊測試。", TextColor::Muted));
  add_line(make_row({capture_, current_}));
  add_control("座標清單：", choice_);
  add_control("名稱：", name_);
  add_control("X：", x_);
  add_control("Y：", y_);
  add_line(relative_);
  add_line(make_row({apply_button, update_button, remove_button, export_button}));
  add_line(make_row({click_button}));
  add_line(status_);
}

void PointsPanel::set_locked(bool locked) {
  locked_ = locked;
  refresh();
}

void PointsPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] {
    status_->show_status(state.status);
    if (clicking_ != state.running) clicking_changed_(state.running);
    clicking_ = state.running;
    refresh();
  });
}

void PointsPanel::show_points(std::vector<SavedPoint> points, std::string selected) {
  post_to(this, [this, points = std::move(points), selected = std::move(selected)]() mutable {
    points_ = std::move(points);
    choice_->clear();
    for (const SavedPoint& point : points_) choice_->addItem(to_qt(point.name));
    const auto chosen = std::ranges::find(points_, selected, &SavedPoint::name);
    if (chosen != points_.end()) choice_->setCurrentIndex(static_cast<int>(chosen - points_.begin()));
    edit_chosen();
  });
}

void PointsPanel::show_current(ClickPoint point) {
  post_to(this, [this, point] {
    current_->setText(to_qt(current_point_text(point)));
    set_label_color(current_, point.is_set() ? TextColor::Info : TextColor::Muted);
    edit_place(point);
  });
}

void PointsPanel::show_capturing(bool capturing) {
  post_to(this, [this, capturing] {
    capturing_ = capturing;
    refresh();
  });
}

void PointsPanel::click() {
  const std::string name = chosen_name();
  if (name.empty()) return;
  if (!actions_.click) return status_->show_status(danger("未綁定左鍵點擊 callback"));
  leave_entries(*this);
  run_guarded(
      "送出左鍵點擊失敗", [&] { actions_.click(name); },
      [this] { status_->show_status(danger("點擊失敗")); });
}

void PointsPanel::capture() {
  if (!actions_.capture) return status_->show_status(danger("未綁定座標擷取 callback"));
  run_guarded("擷取文字點擊座標失敗", actions_.capture, [this] { status_->show_status(danger("擷取失敗")); });
}

void PointsPanel::update() {
  const std::string selected = chosen_name();
  if (selected.empty()) return;
  const std::string name = text_of(*name_);
  if (name.empty()) return status_->show_status(info("請先輸入座標名稱"));
  const auto x = read_int(text_of(*x_));
  const auto y = read_int(text_of(*y_));
  if (!x || !y) return status_->show_status(info("座標格式錯誤"));
  if (!actions_.update) return status_->show_status(danger("未綁定清單更新 callback"));
  actions_.update(selected, {name, {*x, *y, relative_->isChecked()}});
}

void PointsPanel::export_all() {
  if (!actions_.export_all) return status_->show_status(danger("未綁定清單匯出 callback"));
  actions_.export_all();
}

void PointsPanel::act_on_point(PointAction action, const char* unbound) {
  const std::string name = chosen_name();
  if (name.empty()) return;
  if (!(actions_.*action)) return status_->show_status(danger(unbound));
  (actions_.*action)(name);
}

std::string PointsPanel::chosen_name() {
  if (choice_->currentIndex() >= 0) return points_.at(std::size_t(choice_->currentIndex())).name;
  status_->show_status(info("請先選擇清單座標"));
  return {};
}

void PointsPanel::edit_chosen() {
  const int index = choice_->currentIndex();
  if (index < 0) {
    for (QLineEdit* entry : {name_, x_, y_}) entry->clear();
    return relative_->setChecked(true);
  }
  const SavedPoint& point = points_.at(std::size_t(index));
  show_in_entry(*name_, point.name);
  edit_place(point.place);
}

void PointsPanel::edit_place(const ClickPoint& place) {
  x_->setText(QString::number(place.x));
  y_->setText(QString::number(place.y));
  relative_->setChecked(place.relative_to_window);
}

void PointsPanel::refresh() {
  for (QWidget* control : used_by_click_) control->setEnabled(!locked_ && !clicking_);
  capture_->setEnabled(!locked_ && !capturing_);
}

}  // namespace corvane
