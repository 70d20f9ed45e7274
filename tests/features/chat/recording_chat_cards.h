#pragma once

#include <optional>

#include "features/chat/auto_type_card.h"
#include "features/chat/quick_phrase_card.h"
#include "tests/support/recording_card.h"

namespace corvane {

class RecordingAutoTypeCard final : public RecordingCard<AutoTypeCard> {
 public:
  std::optional<ChatTemplates> templates;
  double interval = 0;

  void show_templates(const ChatTemplates& shown) override { templates = shown; }
  void show_interval(double seconds) override { interval = seconds; }
};

class RecordingQuickPhraseCard final : public RecordingCard<QuickPhraseCard> {
 public:
  QuickPhrases phrases;

  void show_phrases(QuickPhrases shown) override { phrases = std::move(shown); }
};

}  // namespace corvane
