#include "gui/assist_page.h"

#include <utility>

#include "gui/coming_card.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr double DEFAULT_CLICK_INTERVAL_SEC = 0.2;

}  // namespace

class AssistPage::AutoSpell : public ComingCard, public AutoSpellCard {
 public:
  AutoSpell() : ComingCard("自動施法") {}
  void update_auto_spell_status(std::string text) override { post_status(std::move(text)); }
};

class AssistPage::AutoClick : public ComingCard, public AutoClickCard {
 public:
  AutoClick() : ComingCard("左鍵連點 / 自動撿物(F4)") {}
  void update_auto_click_status(std::string text) override { post_status(std::move(text)); }
  void set_auto_clicking(bool clicking) override {
    post_status(clicking ? "左鍵連點中" : "左鍵連點：已停止");
  }
};

AssistPage::AssistPage(PageContext context, AssistFeatures features, const MapOptions& maps)
    : context_(std::move(context)), auto_spell_(new AutoSpell), auto_click_(new AutoClick) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->addWidget(auto_spell_);
  layout->addWidget(auto_click_);
  if (features.map && !maps.maps.empty()) layout->addWidget(new MapCard(maps));
  layout->addStretch();

  auto_spell_->setVisible(features.auto_spell);
  auto_click_->setVisible(features.auto_click || features.hold_f4);
}

AutoClickCard& AssistPage::auto_click_card() {
  return *auto_click_;
}
AutoSpellCard& AssistPage::auto_spell_card() {
  return *auto_spell_;
}

void AssistPage::start_auto_click() {
  auto_click_->set_auto_clicking(true);
  context_.focus_window();
  const auto& start = context_.actions.auto_click.auto_click_start;
  if (!start) {
    auto_click_->set_auto_clicking(false);
    auto_click_->update_auto_click_status("左鍵連點：未綁定 callback");
    return;
  }
  try {
    start(DEFAULT_CLICK_INTERVAL_SEC);
  } catch (...) {
    // What never started must not be shown as running.
    auto_click_->set_auto_clicking(false);
    throw;
  }
}

void AssistPage::stop_auto_click() {
  if (const auto& stop = context_.actions.auto_click.auto_click_stop) stop();
  auto_click_->set_auto_clicking(false);
}

}  // namespace corvane
