#include "gui/panel/diagnostics_page.h"

#include "gui/coming_card.h"
#include "gui/diagnosis/key_test_panel.h"
#include "gui/diagnosis/runtime_card.h"
#include "gui/memory/one_click_speed_panel.h"
#include "gui/widgets.h"

namespace corvane {
DiagnosticsPage::DiagnosticsPage(bool text_click) {
  QVBoxLayout* layout = make_page_layout(this);
  const auto add = [layout](auto* card) {
    layout->addWidget(card);
    return card;
  };
  runtime_ = add(new RuntimeCardWidget);
  key_test_ = add(new KeyTestPanel);
  speed_ = add(new OneClickSpeedPanel);
  if (text_click) add(new ComingCard("文字搜尋點擊"));
  layout->addStretch();
}

}  // namespace corvane
