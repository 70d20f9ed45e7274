#pragma once

#include <optional>
#include <string>

#include "features/chat/auto_type_card.h"
#include "features/chat/auto_type_run.h"
#include "features/chat/chat_settings.h"
#include "features/feature_run.h"
#include "game/target_game.h"

namespace corvane {

// Repeats the player's lines in the game's chat, and keeps the templates that they come from.
class AutoType {
 public:
  AutoType(const FeatureServices& services, AutoTypeCard& card);

  // A stop ends every wait at once, but a line under way is finished: half a line in the chat would be
  // worse than one more.
  FeatureRun& run() { return run_; }

 private:
  void start(const std::string& text, double interval_sec);
  void keep(TemplateEdit edit, TemplateChange change);
  std::string say(const std::string& message, std::optional<TargetGame>& game, const RunStop& stop);

  const FeatureServices services_;
  AutoTypeCard& card_;
  ChatTemplates templates_;
  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
