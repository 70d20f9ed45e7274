#include "spare/screen/text_match.h"

#include <gmock/gmock.h>

namespace corvane {
namespace {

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

}  // namespace
}  // namespace corvane
