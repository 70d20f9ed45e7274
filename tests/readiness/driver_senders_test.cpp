#include "platform/window_calls.h"
#include "tests/input/sender_operations.h"
#include "tests/readiness/installed_driver_test.h"
#include "tests/support/moving_mouse.h"

namespace corvane {
namespace {

TEST_P(InstalledDriverTest, EveryOperationReachesTheGame) {
  GameClient game;
  for (const char* settings : {"input: {}", "input: {vhf_mouse: {move_mode: ' Driver_Relative'}}"}) {
    const auto sender = bring_up(settings);
    ASSERT_TRUE(sender);
    EXPECT_EQ(sender->backend_label(), GetParam().label);
    expect_operations_reach_the_game(*sender, game);
  }
}

TEST_P(InstalledDriverTest, ClicksLandWhileThePlayerMovesTheMouse) {
  GameClient game;
  const auto sender = bring_up();
  ASSERT_TRUE(sender);
  const auto origin = platform::ClientToScreen(game.window(), {0, 0});
  const testing_support::MovingMouse mouse;
  constexpr int CLICKS = 60;
  int landed = 0;
  for (int click = 0; click < CLICKS; ++click) {
    const int x = 100 + 7 * click;
    const SendResult result = sender->left_click(origin->x + x, origin->y + 300);
    ASSERT_TRUE(game.wait_for_count("click", 2));
    const GameEvent press = game.events("click").front();
    game.forget();
    if (result != SendResult::Ok) continue;
    ++landed;
    EXPECT_NEAR(press.x, x, 3);
    EXPECT_NEAR(press.y, 300, 3);
  }
  EXPECT_EQ(landed, CLICKS);
}

}  // namespace
}  // namespace corvane
