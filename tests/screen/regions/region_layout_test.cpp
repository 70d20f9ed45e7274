#include "screen/regions/region_layout.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "screen/reader/region_jobs.h"
#include "screen/regions/region_frames.h"
#include "screen/regions/region_picks.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

constexpr PixelRect NOWHERE{-1, -1, -1, -1};

Picture white_picture(int width, int height) {
  return Picture(width, height, 3,
                 std::vector<std::uint8_t>(std::size_t(width) * std::size_t(height) * 3, std::uint8_t{255}));
}

struct Found {
  PixelRect ui = NOWHERE;
  PixelRect battle = NOWHERE;
  PixelRect excluded = NOWHERE;
  std::vector<std::pair<std::string, PixelRect>> targets;
  bool operator==(const Found&) const = default;
};

void PrintTo(const Found& found, std::ostream* out) {
  const auto print = [&](const PixelRect& rect) {
    *out << "(" << rect.x << "," << rect.y << "," << rect.width << "," << rect.height << ") ";
  };
  for (const auto& rect : {found.ui, found.battle, found.excluded}) print(rect);
  for (const auto& [name, rect] : found.targets) {
    *out << name;
    print(rect);
  }
}

class RegionLayoutTest : public testing::Test {
 protected:
  ConfigManager settings(std::string_view ocr) {
    return ConfigManager(folder_.write("t.yaml", "screen_info: {ocr: {" + std::string(ocr) + "}}\n"));
  }

  static Found find(const ConfigManager& settings, PixelSize size) {
    const RegionLayout layout = read_region_layout(settings);
    const Picture frame = white_picture(size.width, size.height);
    const auto [ui, battle] = find_regions(frame, layout);
    Found found;
    if (ui) {
      found.ui = ui->rect;
      for (const ScreenRegion& target : find_ui_targets(frame, *ui, layout)) {
        EXPECT_EQ(target.frame, frame.cut(target.rect));
        if (target.name != "ui") found.targets.emplace_back(target.name, target.rect);
      }
    }
    if (battle) {
      found.battle = battle->rect;
      found.excluded = battle->exclude_rect.value_or(NOWHERE);
    }
    return found;
  }

  testing_support::TempFolder folder_;
};

TEST_F(RegionLayoutTest, SettingsBecomePlacesInThePicture) {
  constexpr PixelSize GAME{1280, 960}, HALF{640, 480};
  constexpr PixelRect UI{0, 0, 1280, 240}, FIELD{64, 192, 1152, 672}, UI_IN_FIELD{0, 0, 1152, 48};
  const struct {
    const char* why;
    const char* settings;
    PixelSize size;
    Found found;
  } cases[] = {
      {"nothing set", "", GAME, {UI, FIELD, UI_IN_FIELD, {}}},
      {"touching isn't covering", "", {10, 10}, {{0, 0, 10, 2}, {0, 2, 9, 7}, NOWHERE, {}}},
      {"a single pixel", "", {1, 1}, {{0, 0, 1, 1}, {0, 0, 1, 1}, {0, 0, 1, 1}, {}}},
      {"pixels grow with the window",
       "regions: {ui: {use_ratio: false, left: 0, top: 700, width: 1280, height: 260}},"
       "ui_window_rect: {left: 0, top: 700, width: 1280, height: 260}",
       HALF,
       {{0, 350, 640, 130}, {32, 96, 576, 336}, {0, 254, 576, 82}, {}}},
      {"pixels of an unknown window stay, pulled onto the edge",
       "regions: {ui: {use_ratio: false, left: 0, top: 700, width: 1280, height: 260}}",
       HALF,
       {{0, 479, 640, 1}, {32, 96, 576, 336}, NOWHERE, {}}},
      {"an area of letters is none", "regions: {ui: {left: abc}}", GAME, {NOWHERE, FIELD, NOWHERE, {}}},
      {"not a number is none, a huge one is far outside",
       "regions: {ui: {left: .nan}, battle: {left: 1.0e+300, from_non_ui: false}}",
       GAME,
       {NOWHERE, {1279, 192, 1, 672}, NOWHERE, {}}},
      {"the text \"false\" is on for a region",
       "regions: {ui: {use_ratio: 'false'}}",
       GAME,
       {UI, FIELD, UI_IN_FIELD, {}}},
      {"the UI belongs to the field", "regions: {battle: {from_non_ui: 0}}", GAME, {UI, FIELD, NOWHERE, {}}},
      {"the place of the UI is known from an earlier picture only",
       "regions: {ui: {left: abc}, battle: {left: 0, top: 0, width: 1, height: 1}},"
       "ui_window_rect: {left: 10, top: 20, width: 300, height: 40}",
       GAME,
       {NOWHERE, {0, 0, 1280, 960}, {10, 20, 300, 40}, {}}},
      {"subregions: skipped entries count in the names, parts outside are cut off",
       "regions: {ui: {subregions_enabled: 'yes', subregions: [text,"
       "{left: 0.1, top: 0.2, width: 0.3, height: 0.4, use_ratio: true},"
       "{name: a, left: ' 12.5 ', width: 50, height: 5}, {name: b, left: x, width: 50, height: 5},"
       "{name: c, left: -20, width: 50, height: 5}, {name: d, left: -60, width: 50, height: 5},"
       "{name: e, left: 2000, width: 50, height: 5}, {name: f, width: 0, height: 5}]}}",
       {1000, 500},
       {{0, 0, 1000, 125},
        {50, 100, 900, 350},
        {0, 0, 900, 25},
        {{"ui_sub_2", {100, 100, 300, 200}},
         {"a", {12, 0, 50, 5}},
         {"c", {0, 0, 30, 5}},
         {"e", {999, 0, 1, 5}}}}},
      {"subregions that are switched off",
       "regions: {ui: {subregions_enabled: 'off', subregions: [{name: a, width: 50, height: 5}]}}",
       GAME,
       {UI, FIELD, UI_IN_FIELD, {}}},
      {"marked one by one, in pixels: in their own order, with a box around them",
       "regions: {MPbar: {left: ' 10 ', top: 725, width: 200, height: 20}, 角色資訊: {width: '20.5', height: "
       "9},"
       "HPbar: {left: 10, top: 700, width: 200, height: 20}, ui: {subregions_enabled: true,"
       "subregions: [{name: gone, width: 5, height: 5}]}}",
       GAME,
       {{10, 700, 200, 45}, FIELD, NOWHERE, {{"HPbar", {10, 700, 200, 20}}, {"MPbar", {10, 725, 200, 20}}}}},
      {"marked in both units: each keeps its own, the box spans the fractions",
       "regions: {HPbar: {left: 0.5, top: 0.5, width: 0.25, height: 0.1, use_ratio: true},"
       "MPbar: {left: 10, top: 20, width: 200, height: 20}}",
       GAME,
       {{640, 480, 320, 96}, FIELD, NOWHERE, {{"HPbar", {640, 480, 320, 96}}, {"MPbar", {10, 20, 200, 20}}}}},
      {"a box around marks that covers the whole field leaves the field alone",
       "regions: {HPbar: {width: 0.1, height: 0.1, use_ratio: true}, battle: {from_non_ui: true},"
       "系統功能區域: {left: 0.9, top: 0.9, width: 0.1, height: 0.1, use_ratio: true}}",
       GAME,
       {{0, 0, 1280, 960},
        FIELD,
        NOWHERE,
        {{"HPbar", {0, 0, 128, 96}}, {"系統功能區域", {1152, 864, 128, 96}}}}},
      {"the field marked apart, its own word on the UI doesn't count",
       "regions: {戰鬥區域: {left: 0.1, top: 0.2, width: 0.8, height: 0.6, from_non_ui: true}}",
       GAME,
       {UI, {128, 192, 1024, 576}, NOWHERE, {}}},
  };
  for (const auto& item : cases) EXPECT_EQ(find(settings(item.settings), item.size), item.found) << item.why;
}

TEST_F(RegionLayoutTest, BlanksTheUiInACopyOfTheField) {
  const Picture frame = white_picture(100, 100);
  const auto regions = find_regions(frame, RegionLayout());
  ASSERT_TRUE(regions.battle);
  const Picture& field = regions.battle->frame;  // begins at (5, 20); the UI ends at 25
  EXPECT_EQ(*field.at(0, 4), 0);
  EXPECT_EQ(*field.at(89, 4), 0);
  EXPECT_EQ(*field.at(0, 5), 255);
  EXPECT_EQ(frame, white_picture(100, 100));
  EXPECT_FALSE(find_regions(Picture(), RegionLayout()).ui);
}

TEST_F(RegionLayoutTest, LimitsComeFromTheNearestEntryThatSetsThem) {
  const auto layout = read_region_layout(
      settings("regions: {ui: {max_side: 800.9, max_variants: 0, subregions_enabled: true, subregions: "
               "[{width: 5, height: 5, max_variants: '3'}]}}"));
  EXPECT_EQ(layout.ui_limits, (ReadingLimits{800, 1}));
  EXPECT_EQ(layout.battle_limits, (ReadingLimits{1400, 1}));
  ASSERT_THAT(layout.subregions, SizeIs(1));
  EXPECT_EQ(layout.subregions[0].limits, (ReadingLimits{800, 3}));
  EXPECT_THROW(read_region_layout(settings("regions: {battle: {max_side: big}}")), std::invalid_argument);
}

TEST_F(RegionLayoutTest, WhatWasMarkedIsReadAtEveryWindowSize) {
  ConfigManager config = settings("");
  const PixelRect life{10, 20, 300, 40}, chat{0, 700, 500, 200}, field{300, 200, 600, 400};
  const auto picks = store_main_regions({{"戰鬥區域", field},
                                         {"聊天對話框", chat},
                                         {"HPbar", life},
                                         {"MPbar", {5, 5, 0, 9}},
                                         {"unknown", life}},
                                        {1280, 960});
  EXPECT_EQ(picks.ui_regions, 2);
  EXPECT_TRUE(picks.battle);
  ASSERT_TRUE(config.store(picks.settings));

  const ConfigManager stored(folder_.path() / "t.yaml");
  const PixelRect box{0, 20, 500, 880};
  EXPECT_EQ(find(stored, {1280, 960}), (Found{box, field, NOWHERE, {{"HPbar", life}, {"聊天對話框", chat}}}));
  EXPECT_EQ(find(stored, {640, 480}),
            (Found{{0, 10, 250, 440},
                   {150, 100, 300, 200},
                   NOWHERE,
                   {{"HPbar", {5, 10, 150, 20}}, {"聊天對話框", {0, 350, 250, 100}}}}));
  EXPECT_EQ(stored.get("screen_info.ocr.regions.HPbar.left", 0), 0.007812) << "halves go to the even digit";
  EXPECT_EQ(stored.get("screen_info.ocr.ui_window_rect.height", 0), 880);
  EXPECT_EQ(stored.get("screen_info.ocr.ui_split_into_primary_regions", false), true);
}

TEST_F(RegionLayoutTest, TheFieldAloneStoresNothing) {
  EXPECT_THAT(store_main_regions({{"戰鬥區域", {1, 1, 5, 5}}}, {1280, 960}).settings, IsEmpty());
}

TEST_F(RegionLayoutTest, AddsASubregionOrReplacesThoseOfItsName) {
  const ConfigMapping life{{"name", "HPbar"}, {"max_side", 900}};
  const ConfigMapping shouting{{"name", "Chat_Log"}};
  const ConfigSequence stored{life, ConfigMapping{{"name", "chat log"}, {"max_side", 900}}, "text", shouting};
  const ConfigMapping chat{{"name", "chat_log"}, {"left", 0.007812},   {"top", 0.027778},
                           {"width", 0.234375},  {"height", 0.055556}, {"use_ratio", true}};
  EXPECT_THAT(store_subregion(stored, " chat log!", {10, 20, 300, 40}, {1280, 720}),
              ElementsAre(life, chat, shouting));
  EXPECT_THAT(store_subregion({life}, "chat log", {10, 20, 300, 40}, {1280, 720}), ElementsAre(life, chat));
  EXPECT_THAT(store_subregion({life}, "HPbar", {10, 20, 0, 40}, {1280, 720}), ElementsAre(life));
}

TEST_F(RegionLayoutTest, NamesHoldLettersDigitsAndChineseOnly) {
  const std::pair<const char*, const char*> cases[] = {{"  HP bar (main) ", "HP_bar_main"},
                                                       {"__a__", "a"},
                                                       {"--x--", "--x--"},
                                                       {"a_ b", "a__b"},
                                                       {"區域（1）", "區域_1"},
                                                       {"buff區", "buff區"},
                                                       {"???", "default"},
                                                       {"カタカナ", "default"},
                                                       {"\u3000", "default"}};
  for (const auto& [name, clean] : cases) EXPECT_EQ(clean_subregion_name(name, "default"), clean) << name;
}

TEST_F(RegionLayoutTest, TheUiIsReadInOneJobOrInOneForEachTarget) {
  std::vector<ScreenRegion> targets(2);
  targets[0].name = "HPbar";
  targets[1].name = "MPbar";
  const auto place = [](const char* name) {
    return Field(&RegionJob::place, ReadingPlace{Region::Ui, name});
  };
  const auto each = make_ui_jobs(targets, true, {});
  EXPECT_THAT(each, ElementsAre(place("HPbar"), place("MPbar")));
  EXPECT_EQ(each[1].targets.at(0).name, "MPbar");
  const auto together = make_ui_jobs(targets, false, {});
  EXPECT_THAT(together, ElementsAre(place("")));
  EXPECT_THAT(together[0].targets, SizeIs(2));
}

}  // namespace
}  // namespace corvane
