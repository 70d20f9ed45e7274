#pragma once

#include "input/input_sender.h"
#include "tests/practice_game/game_client.h"

namespace corvane {

// Runs every operation of a sender against the practice game, which has the focus, and expects that exactly
// the meant keys, clicks and chat lines arrive. The same for every back-end.
void expect_operations_reach_the_game(InputSender& sender, GameClient& game);

}  // namespace corvane
