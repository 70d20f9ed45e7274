#pragma once

#include <stop_token>
#include <string_view>

#include "features/feature_run.h"
#include "game/target_game.h"

namespace corvane {

// Says a line in the game's chat. A sender that fails is renewed once; `reason` names who asks in the log.
SendResult say_in_chat(std::string_view line, const TargetGame& game, const FeatureServices& services,
                       InputSender& sender, std::string_view reason, const std::stop_token& stop = {});

// The same as the whole work of a run: answers with its last word.
Status say_in_chat_once(std::string_view line, const FeatureServices& services, InputSender& sender,
                        std::string_view reason, const RunStop& stop);

}  // namespace corvane
