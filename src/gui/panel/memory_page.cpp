#include "gui/panel/memory_page.h"

#include "gui/memory/one_click_panel.h"
#include "gui/memory/remember_panel.h"
#include "gui/widgets.h"

namespace corvane {

MemoryPage::MemoryPage() {
  remember_ = new RememberPanel([this](bool sending) {
    sending_ = sending;
    refresh();
  });
  one_click_ = new OneClickPanel([this](bool running) {
    running_ = running;
    one_click_changed_(running);
    refresh();
  });
  remember_->add_below(one_click_);

  QVBoxLayout* layout = make_page_layout(this);
  layout->addWidget(remember_);
  layout->addStretch();
}

// Both cards type into the same chat line: while one is at work, both are locked.
void MemoryPage::refresh() {
  remember_->set_locked(sending_ || running_);
  one_click_->set_locked(sending_ || running_ || locked_);
}

void MemoryPage::lock_one_click(bool locked) {
  locked_ = locked;
  refresh();
}

RememberCard& MemoryPage::remember_card() {
  return *remember_;
}
OneClickCard& MemoryPage::one_click_card() {
  return *one_click_;
}

}  // namespace corvane
