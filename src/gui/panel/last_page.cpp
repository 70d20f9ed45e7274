#include "gui/panel/last_page.h"

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {

LastPage::LastPage(bool screen_info, const std::optional<AboutTexts>& about) {
  QVBoxLayout* layout = make_page_layout(this);
  if (screen_info) layout->addWidget(new ComingCard("讀取畫面資訊"));
  if (about) layout->addWidget(new AboutPage(*about));
  layout->addStretch();
}

}  // namespace corvane
