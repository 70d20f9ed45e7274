#include "game/target_game.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(GamePicture, ItsOutermostPixelsLieOutside) {
  const WindowRecord game{7, 100, 50, 800, 600, ""};
  const struct {
    WinPoint pointer;
    bool inside;
  } cases[] = {{{101, 51}, true},  {{898, 648}, true}, {{100, 51}, false},
               {{899, 51}, false}, {{101, 50}, false}, {{101, 649}, false}};
  for (const auto& [pointer, inside] : cases)
    EXPECT_EQ(is_inside_game(pointer, game), inside) << pointer.x << ',' << pointer.y;
  EXPECT_FALSE(is_inside_game({100, 50}, {7, 100, 50, 2, 600, ""}));
}

TEST(TargetGame, TakesTheFrontOnceThePlayerHasChosenFromAList) {
  int looks = 3;
  GameDesktop desktop;
  desktop.measure = [](WindowHandle window) { return WindowRecord{window, 0, 0, 800, 600, ""}; };
  desktop.responds = [](WindowHandle, const std::stop_token&) { return true; };
  desktop.holds_left_button = [] { return false; };
  desktop.chooses_from_list = [&] { return looks > 0 && looks-- > 0; };
  desktop.bring_to_front = [&](WindowHandle, const std::stop_token&) { return looks == 0; };
  EXPECT_EQ(TargetGame(desktop, 7).come_to_front({}), SendResult::Ok);
}

}  // namespace
}  // namespace corvane
