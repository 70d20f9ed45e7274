#pragma once

#include <QWidget>
#include <functional>
#include <optional>

#include "gui/about/about_page.h"

namespace corvane {

// "關於": the screen-information panel and the About content, each when it is on.
class LastPage : public QWidget {
 public:
  LastPage(bool screen_info, const std::optional<AboutTexts>& about, std::function<void()> version_clicked);
};

}  // namespace corvane
