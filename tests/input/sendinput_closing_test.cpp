#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <thread>

#include "input/scan_codes.h"
#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "platform/x_connection.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using platform::XConnection;

bool anything_is_down(XConnection& x) {
  const auto keys = x.reply(xcb_query_keymap_reply, xcb_query_keymap(x.get()));
  const auto pointer = x.reply(xcb_query_pointer_reply, xcb_query_pointer(x.get(), x.root()));
  return pointer->mask & XCB_BUTTON_MASK_1 ||
         std::ranges::any_of(keys->keys, [](auto byte) { return byte != 0; });
}

// The desktop keeps a key down even when the program that pressed it is gone.
TEST(SendInputSender, ClosingInTheMiddleOfAHoldLetsGo) {
  const auto x = XConnection::open();
  const std::function<SendResult(InputSender&)> holds[] = {
      [](InputSender& sender) { return sender.tap_scancode(SCAN_F4, 1min); },
      [](InputSender& sender) { return sender.left_click(5, 5, {.move_settle = 0ms, .hold = 1min}); },
      [](InputSender& sender) {
        EXPECT_EQ(sender.hold_scancode(SCAN_LEFT_CTRL), SendResult::Ok);
        return sender.tap_scancode(SCAN_C, 1min);
      },
  };
  for (const auto& hold : holds) {
    StrokeSender sender(std::make_unique<SendInputDevice>());
    std::jthread worker([&] { EXPECT_EQ(hold(sender), SendResult::Refused); });
    while (!anything_is_down(*x)) std::this_thread::sleep_for(1ms);
    sender.close();
    EXPECT_FALSE(anything_is_down(*x));
    worker.join();
    EXPECT_FALSE(anything_is_down(*x));
  }
}

TEST(SendInputSender, TellsThePlayersEscapeFromItsOwn) {
  StrokeSender owned(std::make_unique<SendInputDevice>());
  InputSender& sender = owned;
  EXPECT_EQ(sender.hold_scancode(SCAN_ESC), SendResult::Ok);
  EXPECT_FALSE(sender.user_presses_escape());
  EXPECT_TRUE(sender.release_scancode(SCAN_ESC));

  StrokeSender player(std::make_unique<SendInputDevice>());
  EXPECT_EQ(static_cast<InputSender&>(player).hold_scancode(SCAN_ESC), SendResult::Ok);
  EXPECT_TRUE(sender.user_presses_escape());
}

}  // namespace
}  // namespace corvane
