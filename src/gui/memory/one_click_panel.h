#pragma once

#include <QComboBox>
#include <QGroupBox>
#include <QPushButton>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "features/memory/one_click_card.h"
#include "gui/memory/one_click_selection.h"
#include "gui/widgets.h"

namespace corvane {

// "一鍵話卷記憶": chooses a profile, its locations and where to begin, and shows how the run goes.
class OneClickPanel : public QGroupBox, public OneClickCard {
 public:
  // `running_changed` hears when a run begins and ends, on the window's thread.
  explicit OneClickPanel(std::function<void(bool running)> running_changed);

  void set_locked(bool locked);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_profiles(std::vector<std::string> labels, std::string selected) override;
  void show_points(std::vector<std::string> points, std::string profile_label) override;
  void show_progress(int current_index, int total, std::string name, std::string stage) override;

 private:
  void load_points();
  void choose_points();
  void start();
  void stop();
  void apply(const CardState& state);
  void refresh_selection();
  void reset_progress();

  Actions actions_;
  std::function<void(bool)> running_changed_;
  OneClickSelection selection_;
  QComboBox* profile_;
  QComboBox* start_point_;
  QPushButton* select_button_;
  QPushButton* start_button_;
  QPushButton* stop_button_;
  QLabel* selection_hint_;
  QLabel* progress_;
  StatusLine* status_;
};

}  // namespace corvane
