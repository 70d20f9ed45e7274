#include <gtest/gtest.h>

#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "tests/input/sender_operations.h"

namespace corvane {
namespace {

TEST(SendInputSender, EveryOperationReachesTheGame) {
  GameClient game;
  StrokeSender sender(std::make_unique<SendInputDevice>());
  expect_operations_reach_the_game(sender, game);
}

}  // namespace
}  // namespace corvane
