#pragma once

#include <string>

#include "features/feature_guard.h"
#include "features/memory/memory_cards.h"
#include "features/text_click_card.h"
#include "features/worker.h"
#include "game/chat_line.h"
#include "game/game_desktop.h"
#include "readiness/input_runtime.h"

namespace corvane {

// Sends the command that the player put together on the remember card, once.
class RememberCommand {
 public:
  // Everything passed by reference has to outlive this.
  RememberCommand(InputRuntime& runtime, FeatureGuard& guard, GameDesktop desktop, ChatSendSettings settings,
                  RememberCard& card, TextClickCard& text_click_card, PostToUi post);

  // The card shows "送出中" already; it's free again after every outcome.
  void on_ui_send_remember_command(const std::string& command);

  Worker& worker() { return worker_; }

 private:
  InputRuntime& runtime_;
  FeatureGuard& guard_;
  const GameDesktop desktop_;
  const ChatSendSettings settings_;
  RememberCard& card_;
  TextClickCard& text_click_card_;
  Worker worker_;  // last: its thread uses all of the above
};

}  // namespace corvane
