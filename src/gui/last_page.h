#pragma once

#include <QWidget>
#include <optional>

#include "gui/about/about_page.h"
#include "gui/page_context.h"

namespace corvane {

// "關於": the screen-information panel and the About content, each when it is on.
class LastPage : public QWidget {
 public:
  LastPage(const PageContext& context, bool screen_info, const std::optional<AboutTexts>& about);
};

}  // namespace corvane
