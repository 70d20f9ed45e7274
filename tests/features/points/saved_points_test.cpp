#include "features/points/saved_points.h"

#include <gmock/gmock.h>

#include "tests/support/captured_log.h"

namespace corvane {
namespace {

using testing::ElementsAre;

TEST(SavedPoints, ReadsWhatPlayersWroteAndLeavesOutTheRest) {
  const testing_support::CapturedLog log;
  const ConfigValue setting =
      ConfigSequence{"text",
                     ConfigMapping{{"x", 1}},
                     ConfigMapping{{"name", " "}, {"x", 1}},
                     ConfigMapping{{"name", "A"}, {"x", "abc"}},
                     ConfigMapping{{"name", "　A "}, {"x", 12.7}, {"y", " -４0 "}, {"relative_to_window", 0}},
                     ConfigMapping{{"name", "A"}, {"x", 5}},
                     ConfigMapping{{"name", 12}, {"relative_to_window", "false"}},
                     ConfigMapping{{"name", "far"}, {"x", 1e12}}};
  EXPECT_THAT(read_saved_points(setting),
              ElementsAre(SavedPoint{"A", {12, -40, false}}, SavedPoint{"12", {0, 0, true}}));
  EXPECT_EQ(log.messages().size(), 5u);
  for (const ConfigValue& empty : {ConfigValue(), ConfigValue("text"), ConfigValue(7)}) {
    EXPECT_TRUE(read_saved_points(empty).empty());
  }
}

TEST(SavedPoints, NamesGoOnFromTheHighestNumber) {
  const std::pair<std::vector<std::string>, std::string> cases[] = {
      {{}, "001"},
      {{"001", "007", "Gate"}, "008"},
      {{"999"}, "1000"},
      {{"0", "000"}, "001"},
      {{"12"}, "013"},
      {{"０４１", "9"}, "042"},
      {{"²"}, "001"},
      {{"99999999999999999999999999999999999999999"}, "100000000000000000000000000000000000000000"}};
  for (const auto& [names, next] : cases) {
    std::vector<SavedPoint> points;
    for (const std::string& name : names) points.push_back({name, {}});
    EXPECT_EQ(next_point_name(points), next);
  }
}

TEST(SavedPoints, EachIsALineOfItsOwnInTheList) {
  EXPECT_EQ(exported_points({{"A", {-5, 12, false}}, {"王\t\r\n城  1", {0, 3, true}}}),
            "# Corvane 固定座標清單\r\n"
            "# 格式: 名稱<TAB>X<TAB>Y<TAB>mode(relative|absolute)\r\n"
            "A\t-5\t12\tabsolute\r\n"
            "王 城  1\t0\t3\trelative\r\n");
}

}  // namespace
}  // namespace corvane
