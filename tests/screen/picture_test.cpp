#include "screen/picture.h"

#include <gtest/gtest.h>

#include <limits>

namespace corvane {
namespace {

Picture numbered(int width, int height) {
  Picture picture(width, height, 1);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) *picture.at(x, y) = std::uint8_t(10 * y + x);
  }
  return picture;
}

TEST(Picture, CutsWhatLiesInside) {
  const Picture picture = numbered(6, 4);
  const struct {
    PixelRect area;
    int width, height, first;
  } cases[] = {
      {{1, 2, 3, 2}, 3, 2, 21},
      {{-2, -1, 4, 3}, 2, 2, 0},
      {{4, 3, 100, 100}, 2, 1, 34},
      {{0, 0, std::numeric_limits<int>::max(), 1}, 6, 1, 0},
      {{5, 0, std::numeric_limits<int>::max(), 1}, 1, 1, 5},
  };
  for (const auto& c : cases) {
    const Picture part = picture.cut(c.area);
    ASSERT_EQ(part.width(), c.width);
    ASSERT_EQ(part.height(), c.height);
    EXPECT_EQ(*part.at(0, 0), c.first);
  }
  for (const PixelRect outside : {PixelRect{6, 0, 2, 2}, PixelRect{-3, 0, 3, 3}, PixelRect{2, 2, -1, 5}}) {
    EXPECT_TRUE(picture.cut(outside).empty());
  }
}

TEST(Picture, CutSharesPixelsAndCopyDoesNot) {
  Picture picture = numbered(6, 4);
  const Picture part = picture.cut({1, 1, 2, 2});
  const Picture copy = part.copy();
  EXPECT_EQ(part, copy);
  *picture.at(2, 2) = 99;
  EXPECT_EQ(*part.at(1, 1), 99);
  EXPECT_EQ(*copy.at(1, 1), 22);
  EXPECT_NE(part, copy);
}

}  // namespace
}  // namespace corvane
