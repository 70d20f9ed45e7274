#include <gmock/gmock.h>

#include <cmath>
#include <limits>

#include "screen/vision/frame_preparation.h"
#include "screen/vision/motion.h"

namespace corvane {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

using Size = std::pair<int, int>;
Size size_of(const Picture& picture) {
  return {picture.width(), picture.height()};
}

bool holds(const PixelRect& outer, const PixelRect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.width >= inner.x + inner.width &&
         outer.y + outer.height >= inner.y + inner.height;
}

void fill(Picture& picture, const PixelRect& area, std::uint8_t value) {
  Picture part = picture.cut(area);
  for (int y = 0; y < part.height(); ++y) {
    std::fill_n(part.row(y), std::size_t(part.width()) * std::size_t(part.channels()), value);
  }
}

TEST(FramePreparation, ShrinksToTheLimitOnly) {
  const struct {
    Size given;
    int max_side;
    Size expected;
  } cases[] = {
      {{1920, 1080}, 1280, {1280, 720}}, {{1000, 500}, 300, {320, 160}},   {{300, 200}, 100, {300, 200}},
      {{1280, 720}, 1400, {1280, 720}},  {{1600, 900}, 1400, {1400, 788}}, {{1600, 12}, 1400, {1400, 10}},
      {{5000, 1}, 1400, {1400, 1}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(size_of(shrink(Picture(c.given.first, c.given.second, 3), c.max_side)), c.expected);
  }
  EXPECT_TRUE(shrink({}, 1280).empty());
}

TEST(FramePreparation, EnlargesUpToTheLimit) {
  const struct {
    Size given;
    double factor;
    Size expected;
  } cases[] = {
      {{640, 360}, 1.25, {800, 450}},   {{2000, 100}, 1.25, {2200, 110}},
      {{2200, 300}, 1.25, {2200, 300}}, {{2, 1}, 1.25, {2, 1}},
      {{6, 1}, 1.25, {8, 1}},           {{40, 50}, 1.25, {50, 62}},
      {{10, 10}, 0.8, {10, 10}},        {{10, 10}, std::nan(""), {10, 10}},
      {{10, 10}, 1e300, {2200, 2200}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(size_of(enlarge(Picture(c.given.first, c.given.second, 3), c.factor, 2200)), c.expected);
  }
}

TEST(FramePreparation, SecondVariantIsBlackAndWhite) {
  for (const int channels : {1, 3}) {
    for (const bool adaptive : {true, false}) {
      Picture picture(40, 20, channels);
      fill(picture, {10, 5, 6, 10}, 200);
      const auto variants = make_variants(picture, {.max_variants = 5, .adaptive_threshold = adaptive});
      ASSERT_EQ(variants.size(), 2U);
      EXPECT_EQ(size_of(variants[1]), Size(50, 25));
      EXPECT_EQ(variants[1].channels(), channels);
      int white = 0, black = 0;
      for (int y = 0; y < 25; ++y) {
        for (int x = 0; x < 50; ++x) {
          (*variants[1].at(x, y) == 255 ? white : black) += 1;
          ASSERT_TRUE(*variants[1].at(x, y) == 255 || *variants[1].at(x, y) == 0);
        }
      }
      EXPECT_GT(white, 0);
      EXPECT_GT(black, 0);
    }
  }
  EXPECT_EQ(make_variants(Picture(10, 10, 3), {.max_variants = -3}).size(), 1U);
  EXPECT_THAT(make_variants({}, {}), IsEmpty());
}

TEST(ChangeProbe, IsSmallAndTellsHowMuchChanged) {
  const struct {
    Size given, expected;
  } sizes[] = {
      {{1280, 240}, {160, 90}}, {{100, 50}, {100, 50}}, {{20, 10}, {32, 18}}, {{100, 1000}, {100, 90}}};
  for (const auto& c : sizes) {
    EXPECT_EQ(size_of(change_probe(Picture(c.given.first, c.given.second, 3))), c.expected);
  }
  EXPECT_TRUE(change_probe({}).empty());

  Picture dark(200, 100, 1), bright(200, 100, 1);
  fill(dark, {0, 0, 200, 100}, 20);
  fill(bright, {0, 0, 200, 100}, 30);
  EXPECT_EQ(change_score(change_probe(dark), change_probe(dark)), 0);
  EXPECT_EQ(change_score(change_probe(dark), change_probe(bright)), 10);
  Picture digit = dark.copy();
  fill(digit, {40, 40, 8, 12}, 220);
  EXPECT_GT(change_score(change_probe(dark), change_probe(digit)), 100);
  EXPECT_EQ(change_score(change_probe(dark), {}), std::numeric_limits<double>::infinity());
  EXPECT_EQ(change_score(change_probe(dark), change_probe(dark.cut({0, 0, 200, 60}))),
            std::numeric_limits<double>::infinity());
}

TEST(Motion, FindsWhatMovedTheLargestFirst) {
  const Picture still(300, 200, 3);
  Picture moved = still.copy();
  fill(moved, {20, 20, 20, 20}, 200);
  fill(moved, {100, 100, 60, 40}, 200);
  const Motion before = detect_motion({}, still, {});
  EXPECT_THAT(before.moved, IsEmpty());
  EXPECT_THAT(detect_motion(before.grey, still, {}).moved, IsEmpty());

  const Motion after = detect_motion(before.grey, moved, {});
  // The blur and the joining of what lies close make each a little larger than it is.
  ASSERT_EQ(after.moved.size(), 2U);
  EXPECT_TRUE(holds(after.moved[0], {100, 100, 60, 40}) && holds({90, 90, 80, 60}, after.moved[0]));
  EXPECT_TRUE(holds(after.moved[1], {20, 20, 20, 20}) && holds({10, 10, 40, 40}, after.moved[1]));

  EXPECT_THAT(detect_motion(before.grey, moved, {.max_area = 1000}).moved, SizeIs(1));
  EXPECT_THAT(detect_motion(before.grey, moved, {.diff_threshold = 210}).moved, IsEmpty());
  EXPECT_THAT(detect_motion(before.grey, moved.cut({0, 0, 299, 200}), {}).moved, IsEmpty()) << "was resized";
}

}  // namespace
}  // namespace corvane
