#pragma once

#include <QWidget>
#include <functional>
#include <optional>

#include "gui/about/about_page.h"
#include "gui/screen_reader/screen_info_panel.h"

namespace corvane {

// "關於": the screen-information panel and the About content, each when it is on.
class LastPage : public QWidget {
 public:
  LastPage(bool screen_info, const std::optional<AboutTexts>& about, std::function<void()> version_clicked);

  ScreenInfoPanel* screen_info() { return screen_info_; }  // null when it is off

 private:
  ScreenInfoPanel* screen_info_ = nullptr;
};

}  // namespace corvane
