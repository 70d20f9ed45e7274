#pragma once

#include <string>

#include "app/actions/chat_command_send.h"
#include "app/actions/game_desktop.h"
#include "app/runtime/feature_guard.h"
#include "app/runtime/input_runtime.h"
#include "app/worker.h"
#include "src/gui_port/memory_page.h"
#include "src/gui_port/text_click_card.h"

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
