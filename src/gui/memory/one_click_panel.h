#pragma once

#include <QComboBox>
#include <QGroupBox>
#include <QPushButton>
#include <functional>
#include <string>
#include <vector>

#include "gui/memory/one_click_selection.h"
#include "gui/page_context.h"
#include "gui/widgets.h"

namespace corvane {

// "一鍵話卷記憶": chooses a profile, its locations and where to begin, and shows how the run goes.
class OneClickPanel : public QGroupBox, public OneClickCard {
 public:
  // `running_changed` hears when a run begins and ends, on the window's thread.
  OneClickPanel(PageContext context, std::function<void(bool running)> running_changed);

  void set_locked(bool locked);

  void set_one_click_profile_options(std::vector<std::string> labels, std::string selected) override;
  void set_one_click_points_options(std::vector<std::string> options, std::string profile_label) override;
  void update_one_click_progress(int current_index, int total, std::string name, std::string state) override;
  void update_one_click_status(std::string text) override;
  void set_one_click_memory_running(bool running) override;

 private:
  void load_points();
  void choose_points();
  void start();
  void stop();
  void apply_running(bool running);
  void refresh_selection();

  PageContext context_;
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
