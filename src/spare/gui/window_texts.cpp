#include "spare/gui/window_texts.h"

#include <utility>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {

void update_window_title(QWidget& panel, std::string title) {
  title = trim(title);
  if (title.empty()) return;
  post_to(&panel, [&panel, title = std::move(title)] { panel.setWindowTitle(to_qt(title)); });
}

void update_about_page(AboutPage& page, AboutContent content) {
  post_to(&page, [&page, content = std::move(content)] { page.show_content(content); });
}

}  // namespace corvane
