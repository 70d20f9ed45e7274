#include "gui/panel/last_page.h"

#include <utility>

#include "gui/widgets.h"

namespace corvane {

LastPage::LastPage(bool screen_info, const std::optional<AboutTexts>& about,
                   std::function<void()> version_clicked) {
  QVBoxLayout* layout = make_page_layout(this);
  if (screen_info) layout->addWidget(screen_info_ = new ScreenInfoPanel);
  if (about) layout->addWidget(new AboutPage(*about, std::move(version_clicked)));
  layout->addStretch();
}

}  // namespace corvane
