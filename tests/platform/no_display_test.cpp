#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/input_calls.h"
#include "platform/system_calls.h"
#include "platform/window_calls.h"

namespace corvane::platform {
namespace {

TEST(NoDisplay, EveryCallSaysSo) {
  unsetenv("DISPLAY");
  EXPECT_FALSE(may_send_input());
  EXPECT_FALSE(EnumWindows([](WindowHandle) { return true; }));
  EXPECT_EQ(GetForegroundWindow(), NO_WINDOW);
  EXPECT_FALSE(SetForegroundWindow(1));
  EXPECT_FALSE(GetCursorPos());
  EXPECT_FALSE(SetCursorPos(1, 1));
  EXPECT_FALSE(mouse_event(MOUSEEVENTF_LEFTDOWN));
  EXPECT_EQ(GetAsyncKeyState(VK_ESCAPE), 0);
  EXPECT_FALSE(GetKeyboardLayout());
  EXPECT_EQ(last_error(), "no X display");
}

}  // namespace
}  // namespace corvane::platform
