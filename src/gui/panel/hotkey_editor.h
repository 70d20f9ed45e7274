#pragma once

#include <QGroupBox>
#include <array>
#include <span>
#include <string>

#include "gui/widgets.h"
#include "gui/window_settings.h"

namespace corvane {

struct HotkeyAction {
  std::string_view name;
  std::string_view setting;
  std::string_view default_key;
};
inline constexpr std::array<HotkeyAction, 4> HOTKEY_ACTIONS{{
    {"自動練功開啟", "hotkeys.start_auto_hunt", "home"},
    {"自動練功停止", "hotkeys.stop", "end"},
    {"滑鼠功能開啟", "hotkeys.auto_click_start", "pageup"},
    {"滑鼠功能停止", "hotkeys.auto_click_stop", "pagedown"},
}};

// Names every key that more than one action has; empty when there is none. `keys` as in `HOTKEY_ACTIONS`.
std::string hotkey_conflicts(std::span<const std::string, HOTKEY_ACTIONS.size()> keys);

// "全域熱鍵（立即生效）": one of four keys for each action. The choices are reported, and nothing acts on
// them.
class HotkeyEditor : public QGroupBox {
 public:
  // Begins with what `settings` holds under the actions' keys.
  HotkeyEditor(const WindowSettings& settings, SettingReport report);

 private:
  std::string key(std::size_t action) const;
  void show_conflicts();

  std::array<QComboBox*, HOTKEY_ACTIONS.size()> choices_;
  QLabel* hint_;
};

}  // namespace corvane
