#include "gui/panel/diagnostics_page.h"

#include <utility>

#include "gui/coming_card.h"
#include "gui/diagnosis/runtime_card.h"
#include "gui/memory/one_click_speed_panel.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

class KeyTest : public ComingCard, public KeyTestCard {
 public:
  KeyTest() : ComingCard("按鍵送出方式診斷") {}
  void bind(Actions) override {}
  void show(CardState state) override { post_status(std::move(state.status)); }
  void show_details(std::string) override {}
};

}  // namespace

DiagnosticsPage::DiagnosticsPage(bool text_click) {
  QVBoxLayout* layout = make_page_layout(this);
  const auto add = [layout](auto* card) {
    layout->addWidget(card);
    return card;
  };
  runtime_ = add(new RuntimeCardWidget);
  key_test_ = add(new KeyTest);
  speed_ = add(new OneClickSpeedPanel);
  if (text_click) add(new ComingCard("文字搜尋點擊"));
  layout->addStretch();
}

}  // namespace corvane
