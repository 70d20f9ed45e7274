#include "gui/trade_page.h"

#include <utility>

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {

class TradePage::AutoType : public ComingCard, public AutoTypeCard {
 public:
  AutoType() : ComingCard("自動打字") {}
  void update_auto_type_status(std::string text) override { post_status(std::move(text)); }
};

TradePage::TradePage() : auto_type_(new AutoType) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->addWidget(auto_type_);
  layout->addWidget(new ComingCard("隊伍工具"));
  layout->addWidget(new ComingCard("快速話術（交易對話）"));
  layout->addStretch();
}

AutoTypeCard& TradePage::auto_type_card() {
  return *auto_type_;
}

}  // namespace corvane
