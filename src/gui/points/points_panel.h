#pragma once

#include <QCheckBox>
#include <QGroupBox>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "features/points/points_card.h"
#include "gui/widgets.h"

namespace corvane {

// "文字搜尋點擊": captures, edits and clicks saved points.
class PointsPanel : public QGroupBox, public PointsCard {
 public:
  // `clicking_changed` hears when a click begins and ends, on the window's thread.
  explicit PointsPanel(std::function<void(bool clicking)> clicking_changed);

  // While a one-click run goes on, nothing here can be used.
  void set_locked(bool locked);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_points(std::vector<SavedPoint> points, std::string selected) override;
  void show_current(ClickPoint point) override;
  void show_capturing(bool capturing) override;

 private:
  using PointAction = std::function<void(const std::string&)> Actions::*;

  void click();
  void capture();
  void update();
  void export_all();
  // Hands over the chosen point, if there is one.
  void act_on_point(PointAction action, const char* unbound);
  std::string chosen_name();  // asks for one when empty

  void edit_chosen();
  void edit_place(const ClickPoint& place);
  void refresh();

  Actions actions_;
  std::function<void(bool)> clicking_changed_;
  std::vector<SavedPoint> points_;
  bool locked_ = false;
  bool clicking_ = false;
  bool capturing_ = false;

  StatusLine* status_;
  QPushButton* capture_;
  QLabel* current_;
  QComboBox* choice_;
  QLineEdit* name_;
  QLineEdit* x_;
  QLineEdit* y_;
  QCheckBox* relative_;
  std::vector<QWidget*> used_by_click_;  // what a click locks
};

}  // namespace corvane
