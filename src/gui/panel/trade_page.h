#pragma once

#include <QWidget>

#include "features/chat/auto_type_card.h"
#include "features/chat/leave_party_card.h"
#include "features/chat/quick_phrase_card.h"

namespace corvane {

class AutoTypePanel;
class PartyPanel;
class QuickPhrasePanel;

// "💬 交易": types in the game's chat.
class TradePage : public QWidget {
 public:
  TradePage();

  AutoTypeCard& auto_type_card();
  LeavePartyCard& leave_party_card();
  QuickPhraseCard& quick_phrase_card();

 private:
  AutoTypePanel* auto_type_;
  PartyPanel* party_;
  QuickPhrasePanel* quick_phrases_;
};

}  // namespace corvane
