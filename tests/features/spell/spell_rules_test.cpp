#include <gmock/gmock.h>

#include "features/spell/cast_sequence.h"
#include "features/spell/haste_plan.h"
#include "features/spell/profile_book.h"

namespace corvane {
namespace {

using enum CastStep;
using std::chrono::seconds;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(CastSequence, TakesWhatPlayersType) {
  const struct {
    const char* typed;
    CastSequence steps;
  } cases[] = {
      {"F2 F5 F9 F6 F1", {F2, F5, F9, F6, F1}},
      {"f2,f5/f9|f6  f1", {F2, F5, F9, F6, F1}},
      {"F2->F5=>對自己施法|12", {F2, F5, OnSelf, F12}},
      {"f1　F０3\tf1", {F1, F3, F1}},  // full-width space and digit
      {" , f3 , ", {F3}},
      {"f 1 2", {F1, F2}},
      {"f1 self cast", {F1}},
      {"f1 self-cast CAST_SELF 對自己", {F1, OnSelf, OnSelf, OnSelf}},
      {"F1，F2", {}},  // a full-width comma is no separator
      {"f0 f13 13 ff5 f-5 F5. +5 f99999999999999999999 施法 f", {}},
      {"", {}},
  };
  for (const auto& [typed, steps] : cases) EXPECT_EQ(parse_cast_sequence(typed), steps) << typed;
}

TEST(CastSequence, TakesAnElementOfASettingsListWhole) {
  const ConfigSequence items{"f 1 2", " Self Cast ", ConfigValue(), 5, "f1 f2", "對 自己", ConfigMapping()};
  EXPECT_THAT(read_cast_sequence(items), ElementsAre(F12, OnSelf, F5, OnSelf));
  EXPECT_THAT(read_cast_sequence(12), ElementsAre(F12));
  EXPECT_THAT(read_cast_sequence("F1 F3"), ElementsAre(F1, F3));
  EXPECT_THAT(read_cast_sequence(ConfigMapping()), IsEmpty());
}

TEST(CastSequence, IsReadBackAsItWasWritten) {
  for (int number = 0; number <= static_cast<int>(OnSelf); ++number) {
    const auto step = static_cast<CastStep>(number);
    EXPECT_EQ(parse_cast_step(cast_step_label(step)), step);
    EXPECT_EQ(parse_cast_step(cast_step_word(step)), step);
  }
  EXPECT_EQ(join_cast_steps({F2, OnSelf, F12}, " "), "F2 對自己施法 F12");
  EXPECT_EQ(cast_step_word(OnSelf), "self_cast");
  EXPECT_EQ(cast_step_scan_code(F12), 88);
  EXPECT_EQ(cast_step_scan_code(OnSelf), std::nullopt);
}

std::string names(const ProfileBook& book) {
  std::string text;
  for (const SpellProfile& profile : book.profiles()) {
    text += profile.name + (&profile == &book.active() ? "* " : " ");
  }
  return text;
}

const ProfileBook AB({{"A", {F1}}, {"B", {F2}}}, "A");

TEST(ProfileBook, KeepsTheFirstProfileOfEachName) {
  const ProfileBook book({{" A　", {F1}}, {"A", {F2}}, {" ", {F3}}, {"a", {F4}}}, " a ");
  EXPECT_EQ(names(book), "A a* ");
  EXPECT_EQ(book.profiles()[0].steps, CastSequence{F1});
}

TEST(ProfileBook, IsNeverEmpty) {
  ProfileBook book({}, "B", {F3});
  EXPECT_EQ(names(book), "預設* ");
  EXPECT_EQ(book.active().steps, CastSequence{F3});
  EXPECT_EQ(book.remove("預設").text, "已刪除施法方案：預設");
  EXPECT_EQ(names(book), "預設* ");
  EXPECT_EQ(book.active().steps, default_cast_sequence());
}

TEST(ProfileBook, EditsAsThePlayerAsks) {
  using Edit = std::function<ProfileEdit(ProfileBook&)>;
  const struct {
    Edit edit;
    const char* text;
    const char* after;
  } cases[] = {
      {[](ProfileBook& b) { return b.add(" C ", "f3"); }, "已新增施法方案：C", "A B C* "},
      {[](ProfileBook& b) { return b.add("a", ""); }, "已新增施法方案：a", "A B a* "},
      {[](ProfileBook& b) { return b.add("　", "f3"); }, "新增失敗：方案名稱不可空白", "A* B "},
      {[](ProfileBook& b) { return b.add(" A ", "f3"); }, "新增失敗：方案「A」已存在", "A* B "},
      {[](ProfileBook& b) { return b.add("C", "F1，F2"); }, "新增失敗：按鍵順序無效", "A* B "},
      {[](ProfileBook& b) { return b.change("A", "", "f3"); }, "已更新施法方案：A", "A* B "},
      {[](ProfileBook& b) { return b.change("A", "G", "f3"); }, "已更新施法方案：G", "B G* "},
      {[](ProfileBook& b) { return b.change("B", "G", "f3"); }, "已更新施法方案：G", "A* G "},
      {[](ProfileBook& b) { return b.change("A", "B", "f3"); }, "更新失敗：方案「B」已存在", "A* B "},
      {[](ProfileBook& b) { return b.change("A", "G", "x"); }, "更新失敗：按鍵順序無效", "A* B "},
      {[](ProfileBook& b) { return b.change("", "G", "f3"); }, "更新失敗：請先選擇施法方案", "A* B "},
      {[](ProfileBook& b) { return b.remove("A"); }, "已刪除施法方案：A", "B* "},
      {[](ProfileBook& b) { return b.remove(" "); }, "刪除失敗：請先選擇施法方案", "A* B "},
      {[](ProfileBook& b) { return b.remove("b"); }, "刪除失敗：找不到方案「b」", "A* B "},
  };
  for (const auto& [edit, text, after] : cases) {
    ProfileBook book = AB;
    const ProfileEdit result = edit(book);
    EXPECT_EQ(result.text, text);
    EXPECT_EQ(names(book), after) << text;
    EXPECT_TRUE(result.done || book.profiles() == AB.profiles()) << text;
  }
}

TEST(ProfileBook, TakesTheKeysAsTyped) {
  ProfileBook book = AB;
  book.change("B", "G", "f3 -> self_cast");
  EXPECT_EQ(book.profiles().back(), (SpellProfile{"G", {F3, OnSelf}}));
  book.change("A", "A", " ");
  EXPECT_EQ(book.profiles().front().steps, default_cast_sequence());
}

TEST(ProfileBook, MakesTheFirstProfileActiveAfterARemoval) {
  ProfileBook book({{"A", {F1}}, {"B", {F2}}, {"C", {F3}}}, "C");
  book.remove("B");
  EXPECT_EQ(names(book), "A* C ");
}

TEST(HastePlan, CastsAsSoonAsTheManaIsThere) {
  const struct {
    std::int64_t mana_per_tick;
    std::vector<seconds> waits;
    seconds total;
    seconds haste;
  } cases[] = {
      {1, std::vector(8, seconds(320)), seconds(2560), seconds(7360)},
      {2, std::vector(7, seconds(160)), seconds(1120), seconds(7440)},
      {3,
       {seconds(112), seconds(112), seconds(96), seconds(112), seconds(112), seconds(96), seconds(112)},
       seconds(752),
       seconds(7760)},
      {5, std::vector(7, seconds(64)), seconds(448), seconds(8016)},
  };
  for (const auto& expected : cases) {
    const HastePlan plan = plan_haste({.mana_per_tick = expected.mana_per_tick});
    EXPECT_EQ(plan.waits, expected.waits);
    EXPECT_EQ(plan.total_wait, expected.total);
    EXPECT_EQ(plan.haste_at_end, expected.haste);
    EXPECT_TRUE(plan.reaches_target);
  }
}

TEST(HastePlan, UsesTheManaOfTheStart) {
  const HastePlan plan = plan_haste({.mana_per_tick = 3, .mana_at_start = 100});
  EXPECT_THAT(plan.waits, ElementsAre(seconds(0), seconds(0), seconds(0), seconds(0), seconds(0),
                                      seconds(112), seconds(112)));
  EXPECT_EQ(plan.haste_at_end, seconds(8176));
}

TEST(HastePlan, StaysWithinBounds) {
  const HastePlan least = plan_haste({seconds(0), seconds(-1), 0, 0, seconds(0), -5});
  EXPECT_THAT(least.waits, ElementsAre(seconds(1)));
  EXPECT_TRUE(least.reaches_target);

  const HastePlan eaten_up = plan_haste({.target = seconds(100000), .haste_per_cast = seconds(1)});
  EXPECT_EQ(eaten_up.waits.size(), 256U);
  EXPECT_FALSE(eaten_up.reaches_target);

  constexpr std::int64_t HUGE_NUMBER = std::numeric_limits<std::int64_t>::max();
  const HastePlan vast =
      plan_haste({seconds::max(), seconds(1), HUGE_NUMBER, 1, seconds::max(), HUGE_NUMBER});
  EXPECT_FALSE(vast.reaches_target);
  EXPECT_GT(vast.total_wait, seconds(0));
}

TEST(HastePlan, KnowsWhatWisdomGives) {
  for (const auto& [wisdom, mana] :
       {std::pair(-5, 1), std::pair(14, 1), std::pair(15, 2), std::pair(16, 2), std::pair(17, 3)}) {
    EXPECT_EQ(mana_per_tick(wisdom), mana) << wisdom;
  }
}

}  // namespace
}  // namespace corvane
