#include <gmock/gmock.h>

#include <stdexcept>

#include "screen/calibration.h"
#include "screen/comparable_text.h"
#include "screen/region_preview.h"
#include "screen/text_match.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(TextMatch, ScoresHowMuchOfTheTargetIsThere) {
  std::string xs(250, 'x');
  const struct {
    std::string target, candidate;
    double expected;
  } cases[] = {
      {"", "abc", 0},          {"abc", "xxabcxx", 1},         {"abcd", "bc", 0.46},
      {"攻擊", "攻", 0.46},    {"abcd", "bcde", 0.75},        {"abcdef", "abxdef", 10.0 / 12},
      {"hp100", "hp1oo", 0.6}, {"攻擊力", "防禦力", 1.0 / 3}, {"abxxxxxxxxxx", xs + "ab", 4.0 / 264},
  };
  for (const auto& c : cases)
    EXPECT_NEAR(text_match_score(c.target, c.candidate), c.expected, 1e-12) << c.candidate;
}

TEST(TextMatch, PicksTheBestLineAboveBothThresholds) {
  const std::vector<OcrLine> lines{{"攻擊力 +5", 0.60, {0, 0, 10, 10}, {}},
                                   {" 攻擊 ", 0.80, {0, 20, 30, 30}, {}},
                                   {"攻擊!", 0.80, {0, 40, 30, 50}, {}},
                                   {"防禦", 0.99, {}, {}},
                                   {"攻", 0.95, {}, {}}};
  const auto match = pick_best_match(lines, "攻擊", 0.3, 0.5);
  ASSERT_TRUE(match);
  EXPECT_EQ(match->text, " 攻擊 ");
  EXPECT_DOUBLE_EQ(match->final_score, 0.95);
  EXPECT_EQ(match->center_x, 15);
  EXPECT_EQ(match->center_y, 25);
  EXPECT_FALSE(pick_best_match(lines, "攻擊", 0.81, 0.5));
  EXPECT_TRUE(pick_best_match(lines, "攻擊", 0.80, 1.0));
  EXPECT_FALSE(pick_best_match(lines, "!!", 0, 0));
}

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

TEST(Calibration, TellsRegionsAsFractions) {
  const std::vector<NamedRect> regions{{" Ui ", {0, 0, 1280, 240}},
                                       {"", {64, 192, 1152, 672}},
                                       {"gone", {5, 5, 0, 9}},
                                       {"c", {-80, 60, 100, 100}}};
  const auto lines = calibration_lines({1280, 960}, regions);
  EXPECT_THAT(lines, ElementsAre("UI: left=0.000, top=0.000, width=1.000, height=0.250",
                                 "ROI: left=0.050, top=0.200, width=0.900, height=0.700",
                                 "C: left=-0.062, top=0.062, width=0.078, height=0.104"));
  EXPECT_THAT(calibration_lines({0, 960}, regions), IsEmpty());
  EXPECT_EQ(calibration_text({"", "b", "c"}, "", 10), "ROI 校正：\nb");
  EXPECT_EQ(calibration_text({"a"}, std::string(30, 'x'), 10),
            "ROI 校正：\na\nTXT: " + std::string(24, 'x') + "...");
}

TEST(Calibration, OverlayKeepsLabelsInsideAndShowsSevenLines) {
  const auto overlay = calibration_overlay({{"battle", {30, -10, 9, 9}}, {"x", {0, 0, 0, 5}}},
                                           {"1", "2", "3", "4", "5", "6"}, std::string(100, 'x'));
  ASSERT_EQ(overlay.outlines.size(), 1U);
  EXPECT_EQ(overlay.outlines[0].colour, (OverlayColour{90, 255, 90}));
  ASSERT_EQ(overlay.texts.size(), 8U);
  EXPECT_EQ(overlay.texts[0].text, "BATTLE");
  EXPECT_EQ(std::pair(overlay.texts[0].x, overlay.texts[0].baseline), std::pair(34, 16));
  EXPECT_EQ(overlay.texts[7].text, "TXT: " + std::string(90, 'x') + "...");
  EXPECT_EQ(overlay.texts[7].baseline, 144);
}

}  // namespace
}  // namespace corvane
