#pragma once

#include <memory>
#include <stop_token>

#include "base/status.h"
#include "features/points/saved_points.h"
#include "game/chat_line.h"
#include "game/game_desktop.h"
#include "input/input_sender.h"

namespace corvane {

// Brings the game to the front and clicks the point, once more with another sender when the first one fails.
// Answers with the card's status.
Status click_point(const ClickPoint& point, const GameDesktop& desktop,
                   const std::shared_ptr<InputSender>& sender, const ClickTiming& timing,
                   const RecoverSender& recover, const std::stop_token& stop);

}  // namespace corvane
