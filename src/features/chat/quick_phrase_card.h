#pragma once

#include <functional>
#include <string>

#include "features/chat/chat_settings.h"
#include "features/status_card.h"

namespace corvane {

// "快速話術（交易對話）": phrases that go out by one click.
class QuickPhraseCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(const std::string& phrase)> send;
  };
  virtual void bind(Actions actions) = 0;
  virtual void show_phrases(QuickPhrases phrases) = 0;
};

}  // namespace corvane
