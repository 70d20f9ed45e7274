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

}  // namespace
}  // namespace corvane
