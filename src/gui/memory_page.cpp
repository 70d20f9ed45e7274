#include "src/gui/memory_page.h"

#include <QVBoxLayout>

#include "src/gui/guard.h"
#include "src/gui/widgets.h"

namespace corvane {
namespace {

constexpr StatusWord STATUS_WORDS[] = {{"失敗", TextColor::Danger}, {"未綁定", TextColor::Danger}};

}  // namespace

struct MemoryPage::Cards : RememberCard, OneClickCard {
  StatusLine* remember_status = new StatusLine(STATUS_WORDS);
  StatusLine* one_click_status = new StatusLine(STATUS_WORDS);

  void update_remember_command_status(std::string text) override { show(remember_status, std::move(text)); }
  void set_remember_command_sending(bool) override {}
  void set_one_click_profile_options(std::vector<std::string>, std::string) override {}
  void set_one_click_points_options(std::vector<std::string>, std::string) override {}
  void update_one_click_progress(int, int, std::string, std::string) override {}
  void update_one_click_status(std::string text) override { show(one_click_status, std::move(text)); }
  void set_one_click_memory_running(bool) override {}

  static void show(StatusLine* line, std::string text) {
    post_to(line, [line, text = std::move(text)] { line->show_status(text); });
  }
};

MemoryPage::MemoryPage(PageContext) : cards_(std::make_unique<Cards>()) {
  auto* layout = new QVBoxLayout(this);
  QGroupBox* remember = make_card("快速記憶地點");
  (new QVBoxLayout(remember))->addWidget(cards_->remember_status);
  layout->addWidget(remember);
  QGroupBox* one_click = make_card("一鍵話卷記憶");
  (new QVBoxLayout(one_click))->addWidget(cards_->one_click_status);
  layout->addWidget(one_click);
  layout->addStretch();
}

MemoryPage::~MemoryPage() = default;

RememberCard& MemoryPage::remember_card() {
  return *cards_;
}
OneClickCard& MemoryPage::one_click_card() {
  return *cards_;
}

}  // namespace corvane
