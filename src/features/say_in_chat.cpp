#include "features/say_in_chat.h"

namespace corvane {

ChatSendResult say_in_chat(std::string_view line, const FeatureServices& services, InputSender& sender,
                           std::string_view reason, const std::stop_token& stop) {
  const auto recover = [&](const InputSender& failed) { return services.readiness.recover(failed, reason); };
  return send_chat_command(line, services.game, sender, services.chat, recover, stop);
}

std::string say_in_chat_once(std::string_view line, const FeatureServices& services, InputSender& sender,
                             std::string_view reason, const RunStop& stop) {
  const ChatSendResult result = say_in_chat(line, services, sender, reason, stop.token());
  return result == ChatSendResult::Stopped ? stop.status() : chat_send_status(result, sender.backend_label());
}

}  // namespace corvane
