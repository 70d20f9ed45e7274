#pragma once

#include <QCheckBox>
#include <QGroupBox>
#include <QProgressBar>
#include <functional>
#include <optional>
#include <string>

#include "gui/widgets.h"
#include "gui/window_settings.h"
#include "spare/gui/hp_rules.h"
#include "spare/gui/stat_text.h"

namespace corvane {

// How a hunt goes: its state, HP and MP, and the modes that it is started in. The `show_…` methods may be
// called from any thread and take effect in their order.
class HuntPanel : public QGroupBox {
 public:
  struct Actions {
    std::function<void()> start = {};
    std::function<void()> stop = {};
  };
  HuntPanel(const WindowSettings& settings, const SettingReport& report, Actions actions);

  void show_state(const std::string& name);  // "IDLE", "ATTACKING" and the like
  void show_running(bool running);
  // Fractions of the full bar; none: unknown.
  void show_hp(std::optional<double> fraction, const StatDetail& detail = {});
  void show_mp(std::optional<double> fraction, const StatDetail& detail = {});
  void show_hunt_mode(const std::string& mode);
  void show_detection_method(const std::string& method);

  // As the window shows them, on its thread.
  std::string hunt_mode() const;
  std::string detection_method() const;

 private:
  void apply_running(bool running);
  void refresh_state();
  void set_hp_look(HpLook look);

  const double threshold_percent_;  // below it, HP is low
  HpAlarm alarm_;
  bool running_ = false;
  std::string state_ = "IDLE";

  QLabel* state_label_;
  QLabel* running_label_;
  QPushButton* start_;
  QPushButton* stop_;
  QCheckBox* full_hunt_;
  QComboBox* detection_;
  QLabel* hp_text_;
  QProgressBar* hp_bar_;
  QLabel* mp_text_;
  QProgressBar* mp_bar_;
};

}  // namespace corvane
