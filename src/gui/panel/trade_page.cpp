#include "gui/panel/trade_page.h"

#include "gui/chat/auto_type_panel.h"
#include "gui/chat/party_panel.h"
#include "gui/chat/quick_phrase_panel.h"
#include "gui/widgets.h"

namespace corvane {

TradePage::TradePage()
    : auto_type_(new AutoTypePanel),
      party_(new PartyPanel(auto_type_->status_line())),
      quick_phrases_(new QuickPhrasePanel(auto_type_->status_line())) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->addWidget(auto_type_);
  layout->addWidget(party_);
  layout->addWidget(quick_phrases_);
  layout->addStretch();
}

AutoTypeCard& TradePage::auto_type_card() {
  return *auto_type_;
}
LeavePartyCard& TradePage::leave_party_card() {
  return *party_;
}
QuickPhraseCard& TradePage::quick_phrase_card() {
  return *quick_phrases_;
}

}  // namespace corvane
