#include <gtest/gtest.h>

#include <atomic>
#include <thread>
#include <vector>

#include "platform/input_calls.h"
#include "platform/window_calls.h"
#include "tests/platform/test_window.h"

namespace corvane::platform {
namespace {

TEST(WindowCallsThreads, WindowsMayVanishUnderEveryCall) {
  TestWindow lasting("lasting", {40, 60, 340, 260});
  lasting.map_in_front();
  std::atomic<bool> done = false;
  std::vector<std::jthread> readers;
  std::atomic<int> passes = 0;
  for (int reader = 0; reader < 6; ++reader) {
    readers.emplace_back([&, reader] {
      while (!done) {
        bool seen = false;
        EXPECT_TRUE(EnumWindows([&](WindowHandle window) {
          const std::string title = GetWindowTextW(window);
          const auto origin = ClientToScreen(window, {0, 0});
          if (window == lasting.handle()) {
            seen = title == "lasting" && origin == WinPoint{40, 60};
          } else if (reader == 0) {
            RestoreWindow(window);
            SetForegroundWindow(window);
          }
          return true;
        }));
        EXPECT_TRUE(seen);
        EXPECT_EQ(GetAsyncKeyState(VK_ESCAPE), 0);
        ++passes;
      }
    });
  }
  for (int round = 0; round < 60; ++round) {
    TestWindow passing("passing");
    passing.map();
    std::this_thread::sleep_for(std::chrono::milliseconds(round % 20));
    passing.destroy();
  }
  done = true;
  readers.clear();
  EXPECT_GT(passes, 60);
}

}  // namespace
}  // namespace corvane::platform
