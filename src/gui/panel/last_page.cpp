#include "gui/panel/last_page.h"

#include <utility>

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {

LastPage::LastPage(bool screen_info, const std::optional<AboutTexts>& about,
                   std::function<void()> version_clicked) {
  QVBoxLayout* layout = make_page_layout(this);
  if (screen_info) layout->addWidget(new ComingCard("讀取畫面資訊"));
  if (about) layout->addWidget(new AboutPage(*about, std::move(version_clicked)));
  layout->addStretch();
}

}  // namespace corvane
