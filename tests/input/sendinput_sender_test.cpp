#include <gtest/gtest.h>

#include <thread>

#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "platform/input_calls.h"
#include "tests/input/sender_operations.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

TEST(SendInputSender, EveryOperationReachesTheGame) {
  GameClient game;
  StrokeSender sender(std::make_unique<SendInputDevice>());
  expect_operations_reach_the_game(sender, game);
}

void player(int virtual_key, bool down) {
  platform::WinInput input{};
  input.type = platform::INPUT_KEYBOARD;
  input.u.ki.wVk = static_cast<std::uint16_t>(virtual_key);
  input.u.ki.dwFlags = down ? 0 : platform::KEYEVENTF_KEYUP;
  EXPECT_TRUE(platform::SendInput(input));
}

TEST(SendInputSender, ALineArrivesLetterForLetterWhateverThePlayerPresses) {
  GameClient game;
  StrokeSender owned(std::make_unique<SendInputDevice>());
  InputSender& sender = owned;
  const std::string line = "/記憶 abcdefghijklmnopqrstuvwxyz";
  for (const int modifier : {platform::VK_CONTROL, platform::VK_MENU}) {
    game.forget();
    player(modifier, true);
    std::jthread playing([&] {
      std::this_thread::sleep_for(200ms);
      player(modifier, false);
      EXPECT_TRUE(game.wait_for_count("char", 10));  // in the middle of the line
      player(modifier, true);
      std::this_thread::sleep_for(100ms);
      player(modifier, false);
    });
    EXPECT_EQ(sender.send_command_text_and_enter(line), SendResult::Ok);
    playing.join();
    ASSERT_TRUE(game.wait_for_count("chat", 1));
    EXPECT_EQ(game.events("chat")[0].text, line);
  }
}

}  // namespace
}  // namespace corvane
