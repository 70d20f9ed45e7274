#include "gui/panel/assist_page.h"

#include "gui/clicks/click_panel.h"
#include "gui/spell/spell_panel.h"
#include "gui/widgets.h"

namespace corvane {

AssistPage::AssistPage(AssistFeatures features, const MapOptions& maps)
    : auto_click_(new AutoClickControls(this)) {
  QVBoxLayout* layout = make_page_layout(this);
  const auto add = [layout](QWidget* card, bool shown) {
    layout->addWidget(card);
    card->setVisible(shown);
  };
  auto* spell = new SpellPanel;
  spell_ = spell;
  add(spell, features.auto_spell);
  auto* clicks = new ClickPanel(*auto_click_);
  hold_f4_ = clicks;
  add(clicks, features.auto_click || features.hold_f4);
  if (features.map && !maps.maps.empty()) layout->addWidget(new MapCard(maps));
  layout->addStretch();
}

}  // namespace corvane
