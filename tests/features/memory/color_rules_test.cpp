#include "features/memory/color_rules.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(OneClickColorRules, TownsComeBeforeWords) {
  const struct {
    const char* name;
    const char* code;
  } cases[] = {
      {"古魯丁-祝福之地", "fD"}, {"共同-正義神殿", "fR"},     {"正義神殿", "f4"},  {"正義 神殿", "f4"},
      {"正義　神殿", "f="},      {"沙漠-綠洲", "fM"},         {"風木-北邊", "fM"}, {"龍谷-外圍", "f?"},
      {"祝福之地", "fD"},        {"妖森-眠龍洞穴入口", "f2"}, {"肯特-旅館", "fA"}, {" 奇岩-武器商　", "f3"},
      {"奇岩 -武器商", "f="},    {"銀騎-旅館", "f="},         {"", "f="},
  };
  for (const auto& [name, code] : cases) {
    EXPECT_EQ(resolve_one_click_location_color_code(name), code) << name;
  }
}

TEST(OneClickColorRules, TheCommandTakesItsColourFromTheLocation) {
  EXPECT_EQ(build_one_click_remember_command(" 話島-中央 "), "/記憶 \\f=話島-中央");
}

}  // namespace
}  // namespace corvane
