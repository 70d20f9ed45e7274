#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <vector>

#include "platform/window_calls.h"
#include "tests/platform/test_window.h"

namespace corvane::platform {
namespace {

TEST(NoWindowManager, WindowsAreStillFoundAndBroughtToTheFront) {
  TestWindow hidden("hidden");
  TestWindow back("back", {10, 20, 210, 220});
  TestWindow front("front", {50, 60, 250, 260});
  ASSERT_EQ(std::system("openbox --exit"), 0);
  ASSERT_TRUE(eventually([&] {
    const auto owner = back.x().reply(xcb_get_selection_owner_reply,
                                      xcb_get_selection_owner(back.x().get(), back.x().atom("WM_S0")));
    return owner && owner->owner == XCB_NONE;
  }));
  back.map();
  front.map();

  const auto visible = [] {
    std::vector<WindowHandle> windows;
    EnumWindows([&](WindowHandle window) {
      windows.push_back(window);
      return true;
    });
    return windows;
  };
  EXPECT_THAT(visible(), testing::ElementsAre(front.handle(), back.handle()));
  EXPECT_TRUE(SetForegroundWindow(back.handle()));
  EXPECT_THAT(visible(), testing::ElementsAre(back.handle(), front.handle()));
  std::stop_source stop;
  stop.request_stop();
  EXPECT_FALSE(SetForegroundWindow(front.handle(), stop.get_token()));
  EXPECT_THAT(visible(), testing::ElementsAre(back.handle(), front.handle()));
  EXPECT_EQ(GetWindowRect(back.handle()), (WinRect{10, 20, 210, 220}));

  // One that hasn't stacked its newest window yet.
  const auto list = [&](xcb_window_t owner, const char* name, std::vector<xcb_window_t> windows) {
    back.x().succeeded(xcb_change_property_checked(
        back.x().get(), XCB_PROP_MODE_REPLACE, owner, back.x().atom(name), XCB_ATOM_WINDOW, 32,
        static_cast<std::uint32_t>(windows.size()), windows.data()));
  };
  const auto witness = static_cast<xcb_window_t>(hidden.handle());
  const auto stacked = static_cast<xcb_window_t>(back.handle());
  const auto newest = static_cast<xcb_window_t>(front.handle());
  list(back.x().root(), "_NET_CLIENT_LIST", {stacked, newest});
  list(back.x().root(), "_NET_CLIENT_LIST_STACKING", {stacked});
  list(witness, "_NET_SUPPORTING_WM_CHECK", {witness});
  list(back.x().root(), "_NET_SUPPORTING_WM_CHECK", {witness});
  EXPECT_THAT(visible(), testing::ElementsAre(front.handle(), back.handle()));
  list(back.x().root(), "_NET_SUPPORTING_WM_CHECK", {});
}

}  // namespace
}  // namespace corvane::platform
