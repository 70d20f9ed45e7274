#include "gui/diagnosis/diagnostics_page.h"

#include <utility>

#include "gui/coming_card.h"
#include "gui/diagnosis/runtime_card.h"
#include "gui/memory/one_click_speed_panel.h"
#include "gui/widgets.h"

namespace corvane {

class DiagnosticsPage::KeyTest : public ComingCard, public KeyTestCard {
 public:
  KeyTest() : ComingCard("按鍵送出方式診斷") {}
  void update_key_diag_status(std::string text) override { post_status(std::move(text)); }
  void update_key_diag_details(std::string) override {}
  void set_key_diag_running(bool) override {}
};

class DiagnosticsPage::TextClick : public ComingCard, public TextClickCard {
 public:
  TextClick() : ComingCard("文字搜尋點擊") {}
  void update_text_click_status(std::string text) override { post_status(std::move(text)); }
};

DiagnosticsPage::DiagnosticsPage(const PageContext& context, InputBackend backend, int one_click_interval_ms,
                                 bool text_click)
    : runtime_(new RuntimeCardWidget(backend)), key_test_(new KeyTest), text_click_(new TextClick) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->addWidget(runtime_);
  layout->addWidget(key_test_);
  layout->addWidget(new OneClickSpeedPanel(context, one_click_interval_ms));
  layout->addWidget(text_click_);
  layout->addStretch();
  text_click_->setVisible(text_click);
}

RuntimeCard& DiagnosticsPage::runtime_card() {
  return *runtime_;
}
KeyTestCard& DiagnosticsPage::key_test_card() {
  return *key_test_;
}
TextClickCard& DiagnosticsPage::text_click_card() {
  return *text_click_;
}

}  // namespace corvane
