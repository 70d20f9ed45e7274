#pragma once

#include <string>

#include "features/chat/quick_phrase_card.h"
#include "features/feature_run.h"

namespace corvane {

// Sends one phrase in the game's chat. An auto type that runs ends for it and stays ended.
class QuickPhrase {
 public:
  QuickPhrase(const FeatureServices& services, QuickPhraseCard& card, FeatureRun& auto_type);

  Worker& worker() { return run_.worker(); }

 private:
  void send(const std::string& text);
  void say(const std::string& phrase, Status status);

  const FeatureServices services_;
  FeatureRun& auto_type_;
  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
