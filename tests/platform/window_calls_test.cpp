#include "platform/window_calls.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <vector>

#include "tests/platform/test_window.h"

namespace corvane::platform {
namespace {

std::vector<WindowHandle> front_to_back() {
  std::vector<WindowHandle> windows;
  EXPECT_TRUE(EnumWindows([&](WindowHandle window) {
    windows.push_back(window);
    return true;
  }));
  return windows;
}

TEST(WindowCalls, TheClientAreaIsTheWindowsOwnWithoutItsFrame) {
  TestWindow window("client area", {301, 207, 1104, 810});
  window.map_in_front();
  EXPECT_EQ(ClientToScreen(window.handle(), {0, 0}), (WinPoint{301, 207}));
  EXPECT_EQ(ClientToScreen(window.handle(), {-1, 70'000}), (WinPoint{300, 70'207}));
  EXPECT_EQ(GetClientRect(window.handle()), (WinRect{0, 0, 803, 603}));
  const auto whole = GetWindowRect(window.handle());
  ASSERT_TRUE(whole);
  EXPECT_LT(whole->top, 207);
  EXPECT_GE(whole->bottom, 810);
}

TEST(WindowCalls, AnOldWindowsTitleIsReadToo) {
  TestWindow window("天堂 💬");
  EXPECT_EQ(GetWindowTextW(window.handle()), "天堂 💬");
  window.set_text("_NET_WM_NAME", window.x().atom("UTF8_STRING"), "");
  window.set_text("WM_NAME", XCB_ATOM_STRING, "Caf\xE9");
  EXPECT_TRUE(eventually([&] { return GetWindowTextW(window.handle()) == "Café"; }));
  window.set_text("WM_NAME", window.x().atom("COMPOUND_TEXT"), "\x1B$)A\xCC\xEC\xCC\xC3 1");
  EXPECT_TRUE(eventually([&] { return GetWindowTextW(window.handle()) == "天堂 1"; }));
}

TEST(WindowCalls, WindowsComeFrontToBackAndMinimisedOnesStayAmongThem) {
  TestWindow back("back");
  TestWindow front("front");
  back.map_in_front();
  front.map_in_front();
  EXPECT_THAT(front_to_back(), testing::ElementsAre(front.handle(), back.handle()));

  ASSERT_TRUE(SetForegroundWindow(back.handle()));
  EXPECT_EQ(GetForegroundWindow(), back.handle());
  EXPECT_THAT(front_to_back(), testing::ElementsAre(back.handle(), front.handle()));

  front.minimise();
  EXPECT_THAT(front_to_back(), testing::UnorderedElementsAre(back.handle(), front.handle()));
}

TEST(WindowCalls, AClickReachesTheWindowThatLiesOnTop) {
  TestWindow game("game", {200, 200, 800, 700});
  TestWindow panel("panel", {600, 200, 1200, 700});
  TestWindow half_outside("half outside", {-200, 750, 200, 1000});
  game.map_in_front();
  panel.map_in_front();
  half_outside.map_in_front();
  EXPECT_EQ(WindowFromPoint({100, 800}), half_outside.handle());
  EXPECT_EQ(WindowFromPoint({-100, 800}), NO_WINDOW);
  EXPECT_EQ(WindowFromPoint({300, 300}), game.handle());
  EXPECT_EQ(WindowFromPoint({700, 300}), panel.handle());
  EXPECT_NE(WindowFromPoint({700, 195}), panel.handle());  // on its title bar
  EXPECT_EQ(WindowFromPoint({-5, 5}), NO_WINDOW);
  EXPECT_EQ(WindowFromPoint({100'000, 300}), NO_WINDOW);
}

TEST(WindowCalls, AWindowThatIsGoneIsANormalAnswer) {
  TestWindow window("gone");
  EXPECT_TRUE(IsWindow(window.handle()));
  window.destroy();
  EXPECT_FALSE(IsWindow(window.handle()));
  EXPECT_EQ(GetWindowTextW(window.handle()), "");
  EXPECT_FALSE(GetWindowRect(window.handle()));
  EXPECT_FALSE(ClientToScreen(window.handle(), {0, 0}));
  EXPECT_FALSE(RestoreWindow(window.handle()));
  EXPECT_FALSE(SetForegroundWindow(window.handle()));
}

TEST(WindowCalls, ALostConnectionIsOpenedAnew) {
  TestWindow window("survivor");
  const auto shared = XConnection::shared();
  const xcb_window_t resource = xcb_generate_id(shared->get());
  ASSERT_TRUE(shared->succeeded(
      xcb_create_window_checked(shared->get(), XCB_COPY_FROM_PARENT, resource, shared->root(), 0, 0, 1, 1, 0,
                                XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr)));
  ASSERT_TRUE(window.x().succeeded(xcb_kill_client_checked(window.x().get(), resource)));
  EXPECT_TRUE(eventually([&] { return IsWindow(window.handle()); }));
}

}  // namespace
}  // namespace corvane::platform
