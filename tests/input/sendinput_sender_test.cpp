#include <gtest/gtest.h>

#include <thread>

#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "platform/input_calls.h"
#include "platform/x_connection.h"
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

TEST(SendInputSender, AClickStaysInItsPlaceWhileTheWindowManagerIsBusy) {
  GameClient game;
  StrokeSender owned(std::make_unique<SendInputDevice>());
  InputSender& sender = owned;
  // As window managers do: no click goes on before this has looked at it.
  const auto x = platform::XConnection::open();
  ASSERT_TRUE(x->succeeded(xcb_grab_button_checked(x->get(), false, x->root(), XCB_EVENT_MASK_BUTTON_PRESS,
                                                   XCB_GRAB_MODE_SYNC, XCB_GRAB_MODE_ASYNC, XCB_NONE,
                                                   XCB_NONE, XCB_BUTTON_INDEX_1, XCB_MOD_MASK_ANY)));
  std::jthread busy([&] {
    const platform::XReply<xcb_generic_event_t> press{xcb_wait_for_event(x->get())};
    std::this_thread::sleep_for(300ms);
    x->succeeded(xcb_allow_events_checked(x->get(), XCB_ALLOW_REPLAY_POINTER, XCB_CURRENT_TIME));
  });
  EXPECT_EQ(sender.left_click(300, 200), SendResult::Ok);
  ASSERT_TRUE(platform::SetCursorPos(500, 400));
  ASSERT_TRUE(game.wait_for_count("click", 2));
  const auto clicks = game.events("click");
  EXPECT_EQ(clicks[1].x, clicks[0].x);
  EXPECT_EQ(clicks[1].y, clicks[0].y);
}

}  // namespace
}  // namespace corvane
