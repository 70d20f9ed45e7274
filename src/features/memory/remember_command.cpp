#include "features/memory/remember_command.h"

#include "base/text_utils.h"
#include "features/say_in_chat.h"

namespace corvane {

RememberCommand::RememberCommand(const FeatureServices& services, RememberCard& card)
    : services_(services),
      run_(services,
           {.feature = Feature::RememberCommand,
            .thread_name = "remember-location-command",
            .failure = danger("送出失敗")},
           card) {
  card.bind({.send = [this](const std::string& command) { send(command); }});
}

void RememberCommand::send(const std::string& command) {
  if (trim(command).empty()) return run_.refuse(info("請先輸入地點名稱"));
  run_.start(warning("送出中"),
             [this, command](const RunStop& stop, const std::shared_ptr<InputSender>& sender) {
               return say_in_chat_once(command, services_, *sender, "remember_send", stop);
             });
}

}  // namespace corvane
