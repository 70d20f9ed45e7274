#include "game/fixed_point_click.h"

#include <gtest/gtest.h>

#include <limits>

namespace corvane {
namespace {

using Limits = std::numeric_limits<int>;

TEST(FixedPoint, LiesWhereTheGameIsAndNeverBeyondWhatCanBeReckoned) {
  const WindowRecord game{7, 100, 50, 640, 480, ""};
  const WindowRecord of_unknown_size{7, 100, 50, 0, 0, ""};
  const struct {
    FixedPoint point;
    WindowRecord window;
    WinPoint place;
  } cases[] = {
      {{400, 300, true}, game, {300, 200}},
      {{400, 300, false}, game, {200, 150}},
      {{400, 300, true}, of_unknown_size, {500, 350}},
      {{Limits::max(), Limits::min(), true}, game, {16484, -16334}},
      {{Limits::max(), Limits::min(), true}, of_unknown_size, {32867, -32717}},
  };
  for (const auto& [point, window, place] : cases)
    EXPECT_EQ(locate_fixed_point(point, 1280, 960, window), place) << point.x << " in " << window.width;
}

}  // namespace
}  // namespace corvane
