#include "gui/chat/quick_phrase_panel.h"

#include <QGridLayout>

#include "base/text_utils.h"
#include "gui/guard.h"

namespace corvane {
namespace {

constexpr int PHRASE_DIGITS = 80;

}  // namespace

QuickPhrasePanel::QuickPhrasePanel(StatusLine& status) : QGroupBox("快速話術（交易對話）"), status_(status) {
  QGridLayout* grid = make_rows(this);
  for (int row = 0; row < static_cast<int>(phrases_.size()); ++row) {
    QLineEdit* phrase = make_entry({}, PHRASE_DIGITS);
    phrases_.at(row) = phrase;
    grid->addWidget(make_caption(std::to_string(row + 1) + ".", phrase), row, 0);
    QPushButton* send_button = make_btn(
        "送出", [this, phrase] { send(*phrase); }, 8);
    send_button->setAccessibleName(QString("送出第 %1 句").arg(row + 1));
    grid->addLayout(make_row({phrase, send_button}), row, 1, 1, 2);
  }
}

void QuickPhrasePanel::show(CardState state) {
  post_to(this, [this, status = std::move(state.status)] { status_.show_status(status); });
}

void QuickPhrasePanel::show_phrases(QuickPhrases phrases) {
  post_to(this, [this, phrases = std::move(phrases)] {
    for (std::size_t row = 0; row < phrases.size(); ++row) show_in_entry(*phrases_.at(row), phrases.at(row));
  });
}

void QuickPhrasePanel::send(const QLineEdit& phrase) {
  const std::string text = trim(phrase.text().toStdString());
  if (text.empty()) return status_.show_status(info("請先輸入話術內容"));
  leave_entries(*this);
  if (actions_.send) actions_.send(text);
}

}  // namespace corvane
