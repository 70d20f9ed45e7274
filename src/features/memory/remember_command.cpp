#include "features/memory/remember_command.h"

#include "base/text_utils.h"
#include "features/ready_sender.h"

namespace corvane {
namespace {

// The status first: freeing the card turns a "送出中" that still stands there into "待命".
void finish(RememberCard& card, const std::string& status) {
  card.update_remember_command_status(status);
  card.set_remember_command_sending(false);
}

}  // namespace

RememberCommand::RememberCommand(InputRuntime& runtime, FeatureGuard& guard, GameDesktop desktop,
                                 ChatSendSettings settings, RememberCard& card,
                                 TextClickCard& text_click_card, PostToUi post)
    : runtime_(runtime),
      guard_(guard),
      desktop_(std::move(desktop)),
      settings_(settings),
      card_(card),
      text_click_card_(text_click_card),
      worker_("remember-location-command", std::move(post)) {
  guard_.watch(Feature::RememberCommand, worker_);
}

void RememberCommand::on_ui_send_remember_command(const std::string& command) {
  if (trim(command).empty()) return finish(card_, chat_send_status(ChatSendResult::EmptyText, {}));
  const auto [sender, missing] = ready_sender(runtime_);
  if (!sender) {
    text_click_card_.update_text_click_status(missing);
    return finish(card_, missing);
  }
  if (const auto refusal = guard_.refusal(Feature::RememberCommand)) {
    if (!refusal->already_running) return finish(card_, std::string(refusal->text));
    return card_.update_remember_command_status(std::string(refusal->text));
  }

  card_.update_remember_command_status("送出中");  // again: a rebuilt sender has reported "待命" meanwhile
  worker_.start(
      [this, command, sender = sender](const std::stop_token& stop) -> Worker::EndReport {
        const auto recover = [this](const InputSender& failed) {
          return runtime_.recover(failed, "remember_send");
        };
        const ChatSendResult result = send_chat_command(command, desktop_, *sender, settings_, recover, stop);
        return [&card = card_, status = chat_send_status(result, sender->backend_label())] {
          finish(card, status);
        };
      },
      [&card = card_] { finish(card, "送出失敗"); });
}

}  // namespace corvane
