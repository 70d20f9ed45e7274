#include "spare/gui/hp_trigger_card.h"

#include <algorithm>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"
#include "spare/gui/hp_rules.h"
#include "spare/gui/hunt_settings.h"

namespace corvane {
namespace {

QString percent_text(double percent) {
  return QString::number(static_cast<int>(percent)) + "%";
}

}  // namespace

HpTriggerCard::HpTriggerCard(const WindowSettings& settings, const SettingReport& report)
    : QGroupBox("HP觸發自訂（低於設定百分比觸發）"),
      report_(report),
      heal_{.caption = "補血",
            .key_setting = "hotkeys.hp_potion",
            .level_setting = "thresholds.hp_potion",
            .default_level = 0.5,
            .lowest_percent = 10,
            .key_is_taken = "補血鍵不可與低血額外鍵相同。",
            .key = to_lower(read_entry(setting_or(settings, "hotkeys.hp_potion", "f5")))},
      escape_{.caption = "瞬移逃生",
              .key_setting = "hotkeys.hp_low_action",
              .level_setting = "thresholds.hp_low_action",
              .default_level = 0.0,
              .lowest_percent = 0,
              .key_is_taken = "低血額外鍵不可與補血鍵相同。",
              .key = normalize_low_hp_action_key(setting_or(settings, "hotkeys.hp_low_action", {}), "f7")},
      level_hint_(make_paragraph("", TextColor::Muted)),
      key_hint_(make_paragraph("", TextColor::Muted)) {
  auto* rows = new QGridLayout(this);
  rows->setColumnStretch(3, 1);
  add_row(*rows, heal_, escape_, settings);
  add_row(*rows, escape_, heal_, settings);
  rows->addWidget(level_hint_, rows->rowCount(), 0, 1, 4);
  rows->addWidget(key_hint_, rows->rowCount(), 0, 1, 4);
}

void HpTriggerCard::add_row(QGridLayout& rows, Trigger& trigger, const Trigger& other,
                            const WindowSettings& settings) {
  trigger.choice = make_choice([this, &trigger, &other] { choose_key(trigger, other); });
  for (const std::string_view key : LOW_HP_ACTION_KEYS) {
    trigger.choice->addItem(to_qt(key).toUpper(), to_qt(key));
  }
  trigger.choice->setCurrentIndex(trigger.choice->findData(to_qt(trigger.key)));
  // The settings may name a key that can't be chosen.
  trigger.choice->setPlaceholderText(to_qt(trigger.key).toUpper());

  QLabel* shown = make_label("");
  const auto show_level = [this, &trigger, shown](double percent) {
    shown->setText(percent_text(percent));
    if (&trigger == &heal_) show_level_hint(percent);
  };
  QSlider* level = make_slider(trigger.lowest_percent, 100, [this, &trigger, show_level](int percent) {
    show_level(percent);
    report_(trigger.level_setting, percent / 100.0);
  });
  const double first = 100 * read_real(setting_or(settings, trigger.level_setting, trigger.default_level))
                                 .value_or(trigger.default_level);
  show_on_slider(*level, first);
  show_level(first);

  const int row = rows.rowCount();
  rows.addWidget(make_caption(trigger.caption, trigger.choice), row, 0);
  rows.addWidget(trigger.choice, row, 1);
  rows.addWidget(level, row, 2);
  rows.addWidget(shown, row, 3);
  level->setAccessibleName(QString(trigger.caption) + "門檻");
}

void HpTriggerCard::choose_key(Trigger& trigger, const Trigger& other) {
  const std::string key = trigger.choice->currentData().toString().toStdString();
  const bool taken = key == other.key;
  key_hint_->setText(taken ? trigger.key_is_taken : "低血門檻達成時，會額外送出這個按鍵。");
  set_label_color(key_hint_, taken ? TextColor::Danger : TextColor::Muted);
  if (taken) return trigger.choice->setCurrentIndex(trigger.choice->findData(to_qt(trigger.key)));
  trigger.key = key;
  report_(trigger.key_setting, key);
}

void HpTriggerCard::show_level_hint(double percent) {
  const auto [text, color] = hp_threshold_hint(std::clamp(percent, 1.0, 100.0));
  level_hint_->setText(to_qt(text));
  set_label_color(level_hint_, color);
}

}  // namespace corvane
