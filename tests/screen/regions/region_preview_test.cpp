#include "screen/regions/region_preview.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace corvane {
namespace {

using testing::ElementsAre;

TEST(RegionPreview, FallsBackToTheTopQuarterAndTheWholeFrame) {
  const std::pair<int, int> heights[] = {{10, 2}, {14, 4}, {6, 2}, {2, 1}, {1, 1}, {1081, 270}};
  for (const auto& [height, ui] : heights) {
    EXPECT_EQ(preview_regions({40, height}, {}), (PreviewRegions{{0, 0, 40, ui}, {0, 0, 40, height}}));
  }
}

TEST(RegionPreview, TintsWhereTextWasFound) {
  const Picture black(40, 20, 3);
  const Picture tinted = tint_regions(black, PixelRect{0, 0, 20, 10}, {{10, 0, 100, 5}});
  const auto colour = [&](int x, int y) { return std::vector<int>(tinted.at(x, y), tinted.at(x, y) + 3); };
  EXPECT_THAT(colour(5, 5), ElementsAre(22, 59, 22));
  EXPECT_THAT(colour(15, 2), ElementsAre(0, 56, 71));
  EXPECT_THAT(colour(30, 15), ElementsAre(0, 0, 0));
  EXPECT_EQ(tint_regions(black, std::nullopt, {}), black);
}

struct ScriptedEngine : TextEngine {
  std::vector<OcrLine> lines;
  Picture read_last;
  std::vector<OcrLine> read(const Picture& picture, std::stop_token) override {
    read_last = picture;
    if (lines.empty()) throw std::runtime_error("broken");
    return lines;
  }
};

TEST(RegionPreview, ReadsTheFirstThreeTextsInColour) {
  Vision vision{};
  vision.shrink = [](const Picture& frame, int max_side) { return max_side == 480 ? frame : Picture(); };
  const ScreenRegion region{
      .name = "聊天", .frame = Picture(60, 20, 3), .rect = {}, .exclude_rect = {}, .max_side = 300};
  ScriptedEngine engine;
  EXPECT_EQ(read_preview(region, vision, engine, 0.45), "");
  for (const char* text : {"A", "A", "B", "C", "D"}) engine.lines.push_back({text, 0.45, {}, {}});
  engine.lines.insert(engine.lines.begin(), {"unsure", 0.44, {}, {}});
  EXPECT_EQ(read_preview(region, vision, engine, 0.45), "A | B | C");
  EXPECT_EQ(engine.read_last.channels(), 3);
}

}  // namespace
}  // namespace corvane
