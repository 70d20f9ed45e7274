#include <future>
#include <thread>

#include "input/player_input.h"
#include "input/scan_codes.h"
#include "tests/readiness/installed_driver_test.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

constexpr int VK_F4 = platform::VK_F1 + 3;

bool becomes_down(int virtual_key) {
  for (int i = 0; i < 500 && !is_virtual_key_pressed(virtual_key); ++i) std::this_thread::sleep_for(10ms);
  return is_virtual_key_pressed(virtual_key);
}

TEST_P(InstalledDriverTest, ClosingInTheMiddleOfAHoldLeavesNothingDown) {
  for (const int awaited : {VK_F4, platform::VK_LBUTTON}) {
    const auto sender = bring_up();
    ASSERT_TRUE(sender);
    ASSERT_EQ(sender->hold_scancode(SCAN_LEFT_CTRL), SendResult::Ok);
    auto operation = std::async(std::launch::async, [&] {
      return awaited == VK_F4 ? sender->tap_scancode(SCAN_F4, 1min) : sender->left_click(50, 60, {0ms, 1min});
    });
    EXPECT_TRUE(becomes_down(awaited));
    EXPECT_TRUE(is_virtual_key_pressed(platform::VK_CONTROL));
    sender->close();
    EXPECT_EQ(operation.wait_for(5s), std::future_status::ready);
    EXPECT_EQ(operation.get(), SendResult::Refused);
    EXPECT_FALSE(is_virtual_key_pressed(awaited));
    EXPECT_FALSE(is_virtual_key_pressed(platform::VK_CONTROL));
    EXPECT_NE(sender->hold_scancode(SCAN_LEFT_CTRL), SendResult::Ok);
  }
}

}  // namespace
}  // namespace corvane
