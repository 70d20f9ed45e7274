#include "src/gui/last_page.h"

#include <QVBoxLayout>

#include "src/gui/coming_card.h"

namespace corvane {

LastPage::LastPage(const PageContext& context, bool screen_info, const std::optional<AboutTexts>& about) {
  auto* layout = new QVBoxLayout(this);
  if (screen_info) layout->addWidget(new ComingCard("讀取畫面資訊"));
  if (about) layout->addWidget(new AboutPage(context, *about));
  layout->addStretch();
}

}  // namespace corvane
