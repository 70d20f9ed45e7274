#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <array>
#include <utility>

#include "features/chat/quick_phrase_card.h"
#include "gui/widgets.h"

namespace corvane {

// "快速話術（交易對話）": the phrases, each with its button. Edits last until the program ends.
class QuickPhrasePanel : public QGroupBox, public QuickPhraseCard {
 public:
  explicit QuickPhrasePanel(StatusLine& status);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_phrases(QuickPhrases phrases) override;

 private:
  void send(const QLineEdit& phrase);

  Actions actions_;
  std::array<QLineEdit*, QUICK_PHRASE_COUNT> phrases_;
  StatusLine& status_;
};

}  // namespace corvane
