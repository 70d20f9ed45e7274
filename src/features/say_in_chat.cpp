#include "features/say_in_chat.h"

namespace corvane {

SendResult say_in_chat(std::string_view line, const TargetGame& game, const FeatureServices& services,
                       InputSender& sender, std::string_view reason, const std::stop_token& stop) {
  const auto recover = [&](const InputSender& failed) { return services.readiness.recover(failed, reason); };
  return send_chat_command(line, game, sender, services.chat, recover, stop);
}

Status say_in_chat_once(std::string_view line, const FeatureServices& services, InputSender& sender,
                        std::string_view reason, const RunStop& stop) {
  const auto game = TargetGame::find(services.game);
  const SendResult result =
      game ? say_in_chat(line, *game, services, sender, reason, stop.token()) : SendResult::NoGameWindow;
  if (result == SendResult::Stopped) return warning(stop.status());
  return {chat_send_status(result, services.chat.mode, sender.backend_label()),
          result == SendResult::Ok ? TextColor::Info : TextColor::Danger};
}

}  // namespace corvane
