#include "tests/input/sender_operations.h"
#include "tests/readiness/installed_driver_test.h"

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

}  // namespace
}  // namespace corvane
