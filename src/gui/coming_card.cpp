#include "gui/coming_card.h"

#include <QVBoxLayout>
#include <utility>

#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr std::string_view IDLE = "待命";
constexpr StatusWord STATUS_WORDS[] = {{"失敗", TextColor::Danger}, {"未綁定", TextColor::Danger}};

}  // namespace

ComingCard::ComingCard(std::string_view title)
    : QGroupBox(to_qt(title)), status_(new StatusLine(STATUS_WORDS)) {
  auto* layout = new QVBoxLayout(this);
  layout->addWidget(make_label("即將推出", TextColor::Muted));
  layout->addWidget(status_);
  status_->hide();
}

void ComingCard::post_status(std::string text) {
  post_to(this, [this, text = std::move(text)] {
    status_->show_status(text);
    status_->setVisible(!text.empty() && text != IDLE);
  });
}

}  // namespace corvane
