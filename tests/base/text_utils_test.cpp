#include "base/text_utils.h"

#include <gmock/gmock.h>

namespace corvane {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;

TEST(TextUtils, WhiteSpaceIsExactlyWhatPeopleCannotSee) {
  int count = 0;
  for (char32_t character = 0; character <= 0x10FFFF; ++character) count += is_white_space(character);
  EXPECT_EQ(count, 29);
  for (const char32_t character : U"\t\r\x1C\x1F \u0085\u00A0\u1680\u2000\u200A\u2028\u202F\u205F\u3000"s) {
    EXPECT_TRUE(is_white_space(character)) << static_cast<unsigned>(character);
  }
  EXPECT_FALSE(is_white_space(U'\u200B'));
}

TEST(TextUtils, TrimsAndCollapsesUnicodeWhiteSpace) {
  EXPECT_EQ(trim("\u3000 奇岩\u3000村 \r\n\x1F"), "奇岩\u3000村");
  EXPECT_EQ(trim(" \u3000"), "");
  EXPECT_EQ(trim("\xFF/a "), "\xFF/a") << "a path that is no UTF-8 stays as it is";
  EXPECT_EQ(collapse_white_space("\u3000a \t b\u00A0"), " a b ");
}

TEST(TextUtils, LowersAndMeasuresCodePoints) {
  EXPECT_EQ(to_lower("LINEAGE É 天堂 Ａ"), "lineage é 天堂 ａ");
  EXPECT_EQ(text_length("天💬a"), 3u);
  EXPECT_EQ(text_length(""), 0u);
}

TEST(TextUtils, CodePointsThereAndBack) {
  EXPECT_EQ(to_code_points("a\xFF💬"), U"a\uFFFD💬");
  EXPECT_EQ(from_code_points(U"aé天💬"), "aé天💬");
  EXPECT_EQ(from_code_points(std::u32string{0xD800, 0x110000}), "\uFFFD\uFFFD");
}

TEST(TextUtils, SplitsAtEverySeparator) {
  EXPECT_THAT(split("a..b.", '.'), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(split("", '.'), ElementsAre(""));
}

}  // namespace
}  // namespace corvane
