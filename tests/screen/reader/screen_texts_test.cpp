#include <gmock/gmock.h>

#include <limits>

#include "screen/line_selection.h"
#include "screen/reader/display_texts.h"
#include "screen/reader/line_merging.h"
#include "screen/reader/text_corrections.h"
#include "screen/reader/text_vote.h"
#include "screen/reader/ui_texts.h"

namespace corvane {
namespace {

using testing::IsEmpty;

using Texts = std::vector<std::string>;

Texts texts_of(const std::vector<OcrLine>& lines) {
  Texts texts;
  for (const OcrLine& line : lines) texts.push_back(line.text);
  return texts;
}

OcrLine line(std::string text, double score, TextBox box = {}, std::string subregion = {}) {
  return {std::move(text), score, box, std::move(subregion)};
}

TEST(LineSelection, TakesTheFirstGoodLinesOfEachText) {
  const std::vector<OcrLine> lines{line("等級 Lv52", 0.4), line("等級", 0.4), line("HP", 0.3),
                                   line("A", 0.5),         line(" A ", 0.9),  line("A", 0.95),
                                   line("a", 0.55),        line("ＨＰ", 0.4)};
  EXPECT_EQ(texts_of(select_lines(lines, {0.55, std::nullopt, 12})), (Texts{" A ", "a"}));
  EXPECT_EQ(texts_of(select_lines(lines, {0.55, 0.35, 12})), (Texts{"等級 Lv52", " A ", "a"}))
      << "a single letter isn't let through, full-width ones neither";
  EXPECT_EQ(texts_of(select_lines(lines, {0.55, 0.35, 2})), (Texts{"等級 Lv52", " A "}));
  EXPECT_EQ(texts_of(select_lines(lines, {0.55, 0.35, 0})), (Texts{"等級 Lv52"}));
  EXPECT_EQ(join_texts(select_lines(lines, {}), " | "), "A | a");
  EXPECT_DOUBLE_EQ(mean_score({line("a", 0.9), line("b", 0.5)}), 0.7);
  EXPECT_EQ(mean_score({}), 0);
}

TEST(LineSelection, PicksTheLineWithMostKeywords) {
  const std::vector<OcrLine> lines{line("HP/MP", 0.6), line("hp 100", 0.9), line("x", 0.99),
                                   line("hp mp", 0.3)};
  const auto pick = [&](const ConfigValue& keywords) {
    return pick_line(lines, read_keywords(keywords), 0.55)->text;
  };
  EXPECT_EQ(pick(ConfigSequence{" HP ", "mp"}), "HP/MP");
  EXPECT_EQ(pick("hp"), "hp 100") << "one text is one keyword";
  EXPECT_EQ(pick(ConfigSequence{"nothing", "", false}), "x");
  EXPECT_EQ(pick({}), "x");
  EXPECT_FALSE(pick_line(lines, {}, 1));
  EXPECT_EQ(pick_line({line("a", 0.55), line("b", 0.55)}, {}, 0.55)->text, "a");
  EXPECT_EQ(read_mode(" Motion_Best "), ReadMode::BestLine);
  EXPECT_EQ(read_mode("motion-best"), ReadMode::AllText);
}

TEST(LineMerging, KeepsTheBetterReadingOfAPlace) {
  const TextBox bar{10, 10, 110, 30}, nearly{20, 12, 112, 30}, below{10, 28, 110, 48}, word{70, 10, 110, 30};
  const struct {
    const char* why;
    std::vector<std::vector<OcrLine>> readings;
    Texts merged;
  } cases[] = {
      {"nothing read", {{}, {}}, {}},
      {"two readers differ about a bar",
       {{line("魔力 4826/6494", 0.9, bar), line("下一行", 0.5, below)}, {line("BH4826/6494", 0.8, nearly)}},
       {"魔力 4826/6494", "下一行"}},
      {"the better one takes the place of the first",
       {{line("4B26", 0.6, bar), line("x", 0.9, below)}, {line("4826", 0.8, nearly)}},
       {"4826", "x"}},
      {"equally good: the first one stays", {{line("1", 0.8, bar)}, {line("7", 0.8, bar)}}, {"1"}},
      {"the same text elsewhere",
       {{line("HP 50", 0.6, bar)}, {line(" HP 50", 0.9), line("MP", 0.7)}},
       {" HP 50", "MP"}},
      {"a word isn't its line",
       {{line("魔力 4826", 0.6, bar)}, {line("4826", 0.9, word)}},
       {"魔力 4826", "4826"}},
      {"one reader found two lines close together",
       {{line("a", 0.6, bar), line("b", 0.9, nearly)}},
       {"a", "b"}},
  };
  for (const auto& item : cases) EXPECT_EQ(texts_of(merge_readings(item.readings)), item.merged) << item.why;
}

TEST(LineMerging, DropsLinesThatReachIntoAnotherRegion) {
  // Read on a picture twice as wide and three times as high.
  const auto on_frame = lines_on_frame(
      {line("touches", 1, {60, 40, 80, 50}), line("reaches", 1, {59, 40, 80, 50})}, {400, 300}, {200, 100});
  EXPECT_EQ(texts_of(lines_outside(on_frame, {10, 10, 20, 20})), Texts{"touches"});
  EXPECT_EQ(lines_outside(on_frame, {10, 10, 0, 20}).size(), 2u);
}

TEST(TextCorrections, MendsCommonMistakesThenThePlayersOwn) {
  const std::pair<const char*, const char*> common[] = {
      {"50¥ 50￥ ５¥", "50% 50% ５%"},          {"¥50 50 ¥ 5¥¥", "¥50 50 ¥ 5%¥"},
      {"LEO 12 Leo:1", "LEV 12 LEV:1"},         {"等級LEO 12", "等級LEO 12"},
      {"LEO12 XLEO LEO_1", "LEO12 XLEO LEO_1"}, {"  ", "  "}};
  for (const auto& [read, meant] : common) {
    EXPECT_EQ(correct_text(read, {}), meant);
    EXPECT_EQ(correct_text(read, {false, {}}), read);
  }
  const auto replacements = read_text_replacements(ConfigSequence{
      ConfigMapping{{"from", " O "}, {"to", "0"}}, ConfigSequence{0, "never"}, ConfigSequence{"0"}, "text",
      ConfigSequence{"0", " Q", "ignored"}, ConfigMapping{{"from", "x"}}, ConfigSequence{"aa", "b"}});
  EXPECT_EQ(correct_text("O aaa x$1", {false, replacements}), " Q ba $1");
  EXPECT_THAT(read_text_replacements(ConfigMapping{{"from", "a"}, {"to", "b"}}), IsEmpty());
}

TEST(TextVote, FollowsWhatMostReadingsAgreeOn) {
  struct Reading {
    const char* text;
    double score;
    const char* shown;
  };
  const struct {
    const char* why;
    std::size_t readings;
    int min_hits;
    std::vector<Reading> steps;
  } cases[] = {
      {"a flicker", 6, 2, {{"A", 0.9, "A"}, {" A ", 0.9, "A"}, {"B", 0.9, "A"}, {"  ", 0.9, ""}}},
      {"too few of anything", 6, 3, {{"A", 0.9, "A"}, {"B", 0.5, "B"}}},
      {"the better mean among equals",
       4,
       2,
       {{"A", 0.9, "A"}, {"A", 0.9, "A"}, {"B", 0.6, "A"}, {"B", 0.7, "A"}}},
      {"the newest among equals", 6, 1, {{"A", 0.8, "A"}, {"B", 0.8, "B"}, {"A", 0.8, "A"}}},
      {"the oldest is forgotten", 3, 2, {{"A", 0.9, "A"}, {"A", 0.9, "A"}, {"B", 0.9, "A"}, {"B", 0.9, "B"}}},
  };
  for (const auto& [why, readings, min_hits, steps] : cases) {
    TextVote vote(readings);
    for (const auto& [text, score, shown] : steps) EXPECT_EQ(vote.vote(text, score, min_hits), shown) << why;
  }
}

TEST(UiTexts, KeepsAndOrdersWhatEachSubregionSays) {
  const auto read =
      texts_by_subregion({line("A", 0.9, {}, "MPbar"), line("untagged", 0.9), line("B", 0.9, {}, "MPbar"),
                          line("A", 0.9, {}, "HPbar"), line("dim", 0.1, {}, "buff區")},
                         {});
  EXPECT_EQ(read, (UiTexts{{"HPbar", "A"}, {"MPbar", "A / B"}}));
  UiTexts known{{"角色資訊", "Lv 52"}, {"HPbar", "old"}, {"custom_1", "C"}, {"Zone", "D"}, {"區", "E"}};
  update_texts(known, read);
  EXPECT_EQ(ui_summary(known), "HPbar=A | MPbar=A / B | 角色資訊=Lv 52 | Zone=D | custom_1=C | 區=E");
  EXPECT_EQ(ui_text(known), "A | A / B | Lv 52 | D | C | E");
  EXPECT_EQ(ui_summary({}), "-");
  EXPECT_EQ(ui_text({}), "");
}

TEST(DisplayTexts, TitlesAndDashes) {
  EXPECT_EQ(in_sections({" HP\n100 ", "orc"}), "【UI】\nHP\n100\n\n【BATTLE】\norc");
  EXPECT_EQ(in_sections({"\u3000", "orc"}), "【BATTLE】\norc");
  EXPECT_EQ(in_sections({}), "");
  EXPECT_EQ(or_dashes({" x ", " "}), (RegionTexts{"x", "-"}));
}

TEST(DisplayTexts, CutsAtCharacters) {
  const std::string sixteen = "一二三四五六七八九十一二三四五六";
  EXPECT_EQ(cut_preview(sixteen, 0), sixteen);
  EXPECT_EQ(cut_preview(sixteen + "七", 0), sixteen + "...");
  EXPECT_EQ(cut_preview(sixteen + "七", 17), sixteen + "七");
}

TEST(DisplayTexts, RoundsTheExactTime) {
  constexpr double NAN_MS = std::numeric_limits<double>::quiet_NaN();
  EXPECT_EQ(times_suffix({12.345, 80.05, 0, 3}), " | perf(cap=12.3ms, ui=80.0ms, battle=0.0ms, q=3)");
  EXPECT_EQ(describe_times({0.25, 0.35, 0.05, 7}), "cap=0.2ms, ui=0.3ms, battle=0.1ms, q=7");
  EXPECT_EQ(describe_times({42.75, 999.95, -5, 0}), "cap=42.8ms, ui=1000.0ms, battle=0.0ms, q=0");
  EXPECT_EQ(describe_times({NAN_MS, -0.0, 0, 0}), "cap=0.0ms, ui=0.0ms, battle=0.0ms, q=0");
}

}  // namespace
}  // namespace corvane
