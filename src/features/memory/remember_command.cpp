#include "features/memory/remember_command.h"

#include "base/text_utils.h"

namespace corvane {

RememberCommand::RememberCommand(const FeatureServices& services, RememberCard& card)
    : runtime_(services.runtime),
      game_(services.game),
      chat_(services.chat),
      run_(services,
           {.feature = Feature::RememberCommand,
            .thread_name = "remember-location-command",
            .failure = "送出失敗",
            .ends_by_escape = false},
           card) {
  card.bind({.send = [this](const std::string& command) { send(command); }});
}

void RememberCommand::send(const std::string& command) {
  if (trim(command).empty()) return run_.refuse(chat_send_status(ChatSendResult::EmptyText, {}));
  run_.start("送出中", [this, command](const RunStop& stop, const std::shared_ptr<InputSender>& sender) {
    const auto recover = [this](const InputSender& failed) {
      return runtime_.recover(failed, "remember_send");
    };
    const ChatSendResult result = send_chat_command(command, game_, *sender, chat_, recover, stop.token());
    return chat_send_status(result, sender->backend_label());
  });
}

}  // namespace corvane
