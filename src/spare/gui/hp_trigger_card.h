#pragma once

#include <QGroupBox>
#include <string>

#include "gui/widgets.h"
#include "gui/window_settings.h"

namespace corvane {

// "HP觸發自訂": which key heals and which one saves the character, and below how much HP. Never the same key.
class HpTriggerCard : public QGroupBox {
 public:
  HpTriggerCard(const WindowSettings& settings, const SettingReport& report);

 private:
  struct Trigger {
    const char* caption;
    const char* key_setting;
    const char* level_setting;  // a fraction of full HP
    double default_level;
    int lowest_percent;
    const char* key_is_taken;
    std::string key;
    QComboBox* choice = nullptr;
  };

  void add_row(QGridLayout& rows, Trigger& trigger, const Trigger& other, const WindowSettings& settings);
  void choose_key(Trigger& trigger, const Trigger& other);
  void show_level_hint(double percent);

  SettingReport report_;
  Trigger heal_;
  Trigger escape_;
  QLabel* level_hint_;
  QLabel* key_hint_;
};

}  // namespace corvane
