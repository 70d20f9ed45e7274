#include "platform/input_calls.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/system_calls.h"
#include "platform/x_keyboard_extension.h"
#include "tests/platform/test_window.h"

namespace corvane::platform {
namespace {

WinInput keyboard(int virtual_key, int scan_code, std::uint32_t flags) {
  WinInput input{};
  input.type = INPUT_KEYBOARD;
  input.u.ki.wVk = static_cast<std::uint16_t>(virtual_key);
  input.u.ki.wScan = static_cast<std::uint16_t>(scan_code);
  input.u.ki.dwFlags = flags;
  return input;
}

class InputCalls : public testing::Test {
 protected:
  void SetUp() override { window_.map_in_front(); }
  void TearDown() override { EXPECT_EQ(std::system("setxkbmap us"), 0); }

  // The keycode that arrives for a stroke, 0 when the stroke was refused.
  int pressed_keycode(int virtual_key, int scan_code, std::uint32_t flags) {
    if (!SendInput(keyboard(virtual_key, scan_code, flags))) return 0;
    const auto press = window_.next_input();
    EXPECT_TRUE(SendInput(keyboard(virtual_key, scan_code, flags | KEYEVENTF_KEYUP)));
    const auto release = window_.next_input();
    if (!press || !release) return -1;
    EXPECT_EQ(press->response_type & 0x7F, XCB_KEY_PRESS);
    EXPECT_EQ(release->response_type & 0x7F, XCB_KEY_RELEASE);
    EXPECT_EQ(press->detail, release->detail);
    return press->detail;
  }

  TestWindow window_{"input"};
};

TEST_F(InputCalls, AKeyIsFoundByItsPlaceOrByWhatItGives) {
  struct Case {
    int virtual_key;
    int scan_code;
    std::uint32_t extended;
    int us_keycode;
  };
  const Case cases[] = {
      {VK_ESCAPE, 0x01, 0, 9},
      {VK_RETURN, 0x1C, 0, 36},
      {VK_INSERT, 0x52, KEYEVENTF_EXTENDEDKEY, 118},
      {'V', 0x2F, 0, 55},
      {'0', 0x0B, 0, 19},
      {0x7A, 0x57, 0, 95},
      {VK_SPACE, 0x39, 0, 65},
      {VK_TAB, 0x0F, 0, 23},
      {VK_BACK, 0x0E, 0, 22},
      {VK_MENU, 0x38, 0, 64},
      {VK_UP, 0x48, KEYEVENTF_EXTENDEDKEY, 111},
      {VK_LEFT, 0x4B, KEYEVENTF_EXTENDEDKEY, 113},
      {VK_RIGHT, 0x4D, KEYEVENTF_EXTENDEDKEY, 114},
      {VK_DOWN, 0x50, KEYEVENTF_EXTENDEDKEY, 116},
      {VK_HOME, 0x47, KEYEVENTF_EXTENDEDKEY, 110},
      {VK_END, 0x4F, KEYEVENTF_EXTENDEDKEY, 115},
      {VK_DELETE, 0x53, KEYEVENTF_EXTENDEDKEY, 119},
      {VK_CONTROL, 0x1D, 0, 37},
      {VK_RSHIFT, 0x36, 0, 62},
      {VK_PAGEUP, 0x49, KEYEVENTF_EXTENDEDKEY, 112},
  };
  for (const Case& key : cases) {
    EXPECT_EQ(pressed_keycode(key.virtual_key, 0, 0), key.us_keycode);
    EXPECT_EQ(pressed_keycode(0, key.scan_code, KEYEVENTF_SCANCODE | key.extended), key.us_keycode);
  }

  ASSERT_EQ(std::system("setxkbmap fr"), 0);  // A and Q change places
  EXPECT_EQ(pressed_keycode('A', 0, 0), 24);
  EXPECT_EQ(pressed_keycode(0, 0x1E, KEYEVENTF_SCANCODE), 38);
}

TEST_F(InputCalls, WhatNoKeyBearsIsRefused) {
  EXPECT_FALSE(SendInput(keyboard(0xFF, 0, 0)));
  EXPECT_FALSE(SendInput(keyboard(0, 0x7F, KEYEVENTF_SCANCODE)));
  EXPECT_FALSE(SendInput(keyboard(0, 'A', KEYEVENTF_UNICODE)));
  EXPECT_FALSE(mouse_event(0x8000));
}

TEST_F(InputCalls, TheStateOfAKeyIsThatOfTheKeyboardWhereverTheFocusIs) {
  TestWindow other("other", {700, 100, 900, 300});
  other.map_in_front();
  for (const int key : {VK_ESCAPE, VK_LSHIFT, VK_RSHIFT, VK_PAGEDOWN}) {
    EXPECT_EQ(GetAsyncKeyState(key), 0);
    ASSERT_TRUE(SendInput(keyboard(key, 0, 0)));
    EXPECT_EQ(GetAsyncKeyState(key), 0x8000);
    EXPECT_EQ(GetAsyncKeyState(VK_SHIFT) != 0, key == VK_LSHIFT || key == VK_RSHIFT);
    ASSERT_TRUE(SendInput(keyboard(key, 0, KEYEVENTF_KEYUP)));
    EXPECT_EQ(GetAsyncKeyState(key), 0);
  }
}

TEST_F(InputCalls, AnEventSentToTheFocusedWindowLeavesTheKeyboardAlone) {
  ASSERT_TRUE(keybd_event(VK_F1, 0, 0));
  const auto press = window_.next_input();
  ASSERT_TRUE(press);
  EXPECT_EQ(press->detail, 67);
  EXPECT_EQ(GetAsyncKeyState(VK_F1), 0);
}

TEST_F(InputCalls, AClickLandsOnTheExactPixel) {
  for (const WinPoint point : {WinPoint{301, 257}, WinPoint{302, 258}}) {
    ASSERT_TRUE(SetCursorPos(point.x, point.y));
    EXPECT_EQ(GetCursorPos(), point);
    ASSERT_TRUE(mouse_event(MOUSEEVENTF_LEFTDOWN));
    EXPECT_EQ(GetAsyncKeyState(VK_LBUTTON), 0x8000);
    ASSERT_TRUE(mouse_event(MOUSEEVENTF_LEFTUP));
    // The window manager looks at a click before it lets the next event pass.
    EXPECT_TRUE(eventually([] { return GetAsyncKeyState(VK_LBUTTON) == 0; }));
    const auto press = window_.next_input();
    ASSERT_TRUE(press && window_.next_input());
    EXPECT_EQ((WinPoint{press->root_x, press->root_y}), point);
  }
}

TEST_F(InputCalls, TheLayoutInForceIsNamed) {
  EXPECT_TRUE(may_send_input());
  EXPECT_EQ(GetKeyboardLayout(), "English (US)");
  ASSERT_EQ(std::system("setxkbmap fr"), 0);
  EXPECT_EQ(GetKeyboardLayout(), "French");
  // Two layouts, with the second one in force.
  ASSERT_EQ(std::system("setxkbmap us,fr"), 0);
  const auto x = XConnection::open();
  x->reply(xcb_xkb_use_extension_reply, xcb_xkb_use_extension(x->get(), 1, 0));
  ASSERT_TRUE(x->succeeded(xcb_xkb_latch_lock_state_checked(x->get(), XCB_XKB_ID_USE_CORE_KBD, 0, 0, true,
                                                            XCB_XKB_GROUP_2, 0, false, 0)));
  EXPECT_EQ(GetKeyboardLayout(), "French");
}

}  // namespace
}  // namespace corvane::platform
