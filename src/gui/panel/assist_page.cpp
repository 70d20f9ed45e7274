#include "gui/panel/assist_page.h"

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {

AssistPage::AssistPage(AssistFeatures features, const MapOptions& maps) {
  QVBoxLayout* layout = make_page_layout(this);
  const auto add = [layout](QWidget* card, bool shown) {
    layout->addWidget(card);
    card->setVisible(shown);
  };
  add(new ComingCard("自動施法"), features.auto_spell);
  add(new ComingCard("左鍵連點 / 自動撿物(F4)"), features.auto_click || features.hold_f4);
  if (features.map && !maps.maps.empty()) layout->addWidget(new MapCard(maps));
  layout->addStretch();
}

}  // namespace corvane
