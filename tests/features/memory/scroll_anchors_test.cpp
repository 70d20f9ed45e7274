#include "features/memory/scroll_anchors.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "features/memory/location_tasks.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

ConfigMapping anchor(ConfigValue id, ConfigValue x = 5, ConfigValue y = 6) {
  return {{"id", std::move(id)}, {"x", std::move(x)}, {"y", std::move(y)}};
}

ConfigMapping segment(int start, int end, int anchor_id) {
  return {{"start_index", start}, {"end_index", end}, {"anchor_id", anchor_id}};
}

ScrollAnchorProfile load(ConfigValue anchors, ConfigValue segments) {
  const ConfigMapping profiles{
      {"法師", ConfigMapping{{"anchors", std::move(anchors)}, {"segments", std::move(segments)}}}};
  return load_scroll_anchor_profile(profiles, " 法師 ");
}

TEST(ScrollAnchors, TheProgramKnowsTwoLists) {
  const auto common = load_one_click_tasks_from_embedded("通用");
  const auto profile = build_default_scroll_anchor_profile(" 通用 ", common);
  EXPECT_EQ(resolve_anchor_for_task(profile, 14), std::nullopt);
  EXPECT_EQ(resolve_anchor_for_task(profile, 15), (ScrollAnchor{1, 376, 459, true}));
  EXPECT_EQ(resolve_anchor_for_task(profile, 28), (ScrollAnchor{1, 376, 459, true}));
  EXPECT_EQ(validate_scroll_anchor_segments(profile, 28), std::nullopt);

  const auto elf = load_one_click_tasks_from_embedded("妖精");
  const auto elf_profile = build_default_scroll_anchor_profile("妖精", elf);
  EXPECT_THAT(elf_profile.segments, ElementsAre(ScrollSegment{17, 33, 1}, ScrollSegment{34, 50, 2}));
  EXPECT_EQ(elf_profile.anchors.at(2), (ScrollAnchor{2, 379, 454, true}));
  EXPECT_FALSE(build_default_scroll_anchor_profile("妖精", common).usable());
  EXPECT_FALSE(build_default_scroll_anchor_profile("法師", elf).usable());
}

TEST(ScrollAnchors, FindsWhereTheListHasToBeScrolledWithoutAnAnchor) {
  for (const auto& [label, index] :
       {std::pair("通用", 0), {"妖精", 0}, {"王族", 17}, {"騎士", 17}, {"法師", 17}}) {
    const auto tasks = load_one_click_tasks_from_embedded(label);
    const auto built_in = build_default_scroll_anchor_profile(label, tasks);
    EXPECT_EQ(first_index_without_anchor(built_in, tasks).value_or(0), index) << label;
  }
  const auto mage = load_one_click_tasks_from_embedded("法師");
  EXPECT_EQ(first_index_without_anchor({{{1, {1, 5, 6, true}}}, {{17, 32, 1}}}, mage), 33);
  EXPECT_EQ(first_index_without_anchor({{{1, {1, 5, 6, true}}}, {{17, 46, 1}}}, mage), std::nullopt);
  EXPECT_EQ(first_index_without_anchor({}, {}), std::nullopt);
}

TEST(ScrollAnchors, LeavesOutWhatItCantRead) {
  ConfigMapping on_screen = anchor(3);
  on_screen.set("relative_to_window", false);
  const auto profile = load(
      ConfigSequence{anchor(0), anchor("7"), anchor(2.9), anchor(1, {}), anchor(2, 8, 9), "x", on_screen},
      ConfigSequence{segment(10, 20, 2), ConfigMapping{{"start_index", 1}}, segment(1, 9, 7)});
  EXPECT_THAT(profile.anchors,
              ElementsAre(Pair(2, ScrollAnchor{2, 8, 9, true}), Pair(3, ScrollAnchor{3, 5, 6, false}),
                          Pair(7, ScrollAnchor{7, 5, 6, true})));
  EXPECT_THAT(profile.segments, ElementsAre(ScrollSegment{1, 9, 7}, ScrollSegment{10, 20, 2}));

  EXPECT_THAT(load("text", {}).anchors, IsEmpty());
  EXPECT_THROW(load(5, {}), std::invalid_argument);
  EXPECT_FALSE(load_scroll_anchor_profile({{"法師", 1}}, "法師").usable());
}

TEST(ScrollAnchors, SaysWhatIsWrongWithASegment) {
  const struct {
    std::vector<ScrollSegment> segments;
    std::optional<std::string> error;
  } cases[] = {
      {{}, std::nullopt},
      {{{1, 9, 1}, {10, 28, 1}}, std::nullopt},
      {{{0, 5, 1}}, "第 1 段索引格式錯誤（start=0, end=5）"},
      {{{5, 3, 1}}, "第 1 段索引格式錯誤（start=5, end=3）"},
      {{{1, 30, 9}}, "第 1 段索引超出任務數（end=30, total=28）"},
      {{{1, 2, 1}, {3, 4, 9}}, "第 2 段 anchor_id=9 未定義"},
      {{{1, 10, 1}, {10, 20, 1}}, "第 2 段與前一段重疊（start=10, prev_end=10）"},
  };
  for (const auto& [segments, error] : cases) {
    EXPECT_EQ(validate_scroll_anchor_segments({{{1, {1, 0, 0, true}}}, segments}, 28), error);
  }
}

}  // namespace
}  // namespace corvane
