#include "gui/panel/trade_page.h"

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {

TradePage::TradePage() {
  QVBoxLayout* layout = make_page_layout(this);
  for (const char* title : {"自動打字", "隊伍工具", "快速話術（交易對話）"}) {
    layout->addWidget(new ComingCard(title));
  }
  layout->addStretch();
}

}  // namespace corvane
