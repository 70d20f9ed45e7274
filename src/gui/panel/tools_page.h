#pragma once

#include <QVBoxLayout>
#include <QWidget>

#include "gui/clicks/auto_click_controls.h"
#include "gui/window_settings.h"

namespace corvane {

// "開發工具" of the developer window. Several of its controls are there for features that nobody has built
// yet: a press of them does nothing.
class ToolsPage : public QWidget {
 public:
  // `panel`: the window whose opacity can be changed here. The choices begin with what `settings` holds under
  // their keys.
  ToolsPage(QWidget& panel, AutoClickControls& auto_click, const SettingReport& report,
            const WindowSettings& settings = {});

  void add_text_recognition(QWidget* card);

 private:
  QWidget* make_test_tools(QWidget& panel, const SettingReport& report);
  QLayout* make_pointer_mode(const SettingReport& report, const WindowSettings& settings);
  QWidget* make_mouse_tools(AutoClickControls& auto_click);

  QVBoxLayout* layout_;
};

}  // namespace corvane
