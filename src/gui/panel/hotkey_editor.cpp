#include "gui/panel/hotkey_editor.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>
#include <utility>
#include <vector>

#include "base/text_utils.h"

namespace corvane {

std::string hotkey_conflicts(std::span<const std::string, HOTKEY_ACTIONS.size()> keys) {
  std::map<std::string, std::vector<std::string_view>> actions;
  for (std::size_t i = 0; i < keys.size(); ++i) actions[keys[i]].push_back(HOTKEY_ACTIONS[i].name);
  std::vector<std::string> conflicts;
  for (const auto& [key, names] : actions) {
    if (names.size() > 1) conflicts.push_back(fmt::format("{} → {}", to_upper(key), fmt::join(names, "/")));
  }
  if (conflicts.empty()) return {};
  return fmt::format("熱鍵衝突：{}，請調整避免同鍵多功能。", fmt::join(conflicts, "；"));
}

HotkeyEditor::HotkeyEditor(const WindowSettings& settings, SettingReport report)
    : QGroupBox("全域熱鍵（立即生效）"), hint_(make_paragraph("", TextColor::Muted)) {
  for (std::size_t i = 0; i < choices_.size(); ++i) {
    const HotkeyAction& action = HOTKEY_ACTIONS[i];
    QComboBox* choice = choices_[i] = make_choice([this, i, report] {
      report(HOTKEY_ACTIONS[i].setting, key(i));
      show_conflicts();
    });
    for (const std::string_view code : HOTKEY_KEYS) choice->addItem(to_qt(code).toUpper(), to_qt(code));
    choice->setCurrentIndex(choice->findData(
        to_qt(normalize_hotkey_key(setting_or(settings, action.setting, {}), action.default_key))));
  }
  const auto row = [this](const char* title, std::size_t start, std::size_t stop) {
    auto* line = make_row({make_label(title), make_caption("開啟", choices_[start]), choices_[start],
                           make_caption("停止", choices_[stop]), choices_[stop]});
    for (const std::size_t i : {start, stop}) choices_[i]->setAccessibleName(to_qt(HOTKEY_ACTIONS[i].name));
    return line;
  };
  auto* layout = new QVBoxLayout(this);
  layout->addLayout(row("自動練功：", 0, 1));
  layout->addLayout(row("滑鼠功能：", 2, 3));
  layout->addWidget(hint_);
  show_conflicts();
}

std::string HotkeyEditor::key(std::size_t action) const {
  return choices_[action]->currentData().toString().toStdString();
}

void HotkeyEditor::show_conflicts() {
  const std::string conflicts = hotkey_conflicts(std::array{key(0), key(1), key(2), key(3)});
  hint_->setText(to_qt(conflicts.empty() ? "建議避免重複綁定同一按鍵，避免觸發衝突。" : conflicts));
  set_label_color(hint_, conflicts.empty() ? TextColor::Muted : TextColor::Danger);
}

}  // namespace corvane
