#pragma once

#include <string>
#include <utility>

#include "base/text_utils.h"
#include "gui/about/about_page.h"
#include "gui/guard.h"
#include "gui/widgets.h"

// Changes what the control panel says of the program while it is open. From any thread.
namespace corvane {

inline void update_window_title(QWidget& panel, std::string title) {
  title = trim(title);
  if (title.empty()) return;  // a blank one changes nothing
  post_to(&panel, [&panel, title = std::move(title)] { panel.setWindowTitle(to_qt(title)); });
}

inline void update_about_page(AboutPage& page, AboutContent content) {
  post_to(&page, [&page, content = std::move(content)] { page.show_content(content); });
}

}  // namespace corvane
