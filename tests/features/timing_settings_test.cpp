// What hand-written settings come to: the game's window and the features' timing.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "features/timing_settings.h"
#include "game/game_window.h"
#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;
using testing::ElementsAre;
using testing::HasSubstr;

class SettingsTest : public testing::Test {
 protected:
  ConfigManager settings(const char* text) { return ConfigManager(folder_.write("tarnwick.yaml", text)); }
  testing_support::TempFolder folder_;
};

TEST_F(SettingsTest, TheGameIsFoundWithoutAnySettings) {
  const WindowSearch search = read_game_window_search(settings("{}"));
  EXPECT_EQ(search.title, "Lineage Classic");
  EXPECT_THAT(search.fallback_keywords, ElementsAre("Lineage", "天堂", "天堂"));
  EXPECT_THAT(search.exclude_titles, ElementsAre("", "Corvane"));
  EXPECT_EQ(search.min_match_score, 1);
}

TEST_F(SettingsTest, WindowNamesAreCleanedAndScreenReadingHasItsOwn) {
  const ConfigManager config = settings(
      "game_window: {window_title: 'My LINEAGE', window_title_aliases: [' a ', '', null, false, 7]}\n"
      "screen_info: {window_aliases: b, window_min_match_score: '200'}\n"
      "disguise: {window_title: ' Notes '}\n");
  const WindowSearch game = read_game_window_search(config);
  EXPECT_THAT(game.fallback_keywords, ElementsAre("a", "7", "天堂"));
  EXPECT_THAT(game.exclude_titles, ElementsAre("Notes", "Corvane"));
  const WindowSearch screen = read_screen_info_window_search(config);
  EXPECT_EQ(screen.title, "My LINEAGE");
  EXPECT_THAT(screen.fallback_keywords, ElementsAre("b"));
  EXPECT_EQ(screen.min_match_score, 200);
}

TEST_F(SettingsTest, TimingHasDefaultsAndBounds) {
  const ConfigManager none = settings("{}");
  EXPECT_EQ(read_auto_click_timing(none).hold, milliseconds(40));
  EXPECT_EQ(read_auto_click_random_delay_sec(none, 60.0), (RealRange{5.0, 5.0}));

  const ConfigManager config = settings(
      "left_auto_click: {interval_sec: 0, move_settle_ms: -3, random_delay_min_sec: 2, random_delay_max_sec: "
      "1}\n"
      "text_click: {click_hold_ms: 55}\n");
  const AutoClickTiming click = read_auto_click_timing(config);
  EXPECT_EQ(click.interval_sec, 0.01);
  EXPECT_EQ(click.move_settle, milliseconds(0));
  EXPECT_EQ(click.hold, milliseconds(55));
  EXPECT_EQ(read_auto_click_random_delay_sec(config, 0.2), (RealRange{1.0, 2.0}));
}

TEST_F(SettingsTest, ANumberThatCannotBeReadGivesTheDefaultAndOneWarningWithItsKey) {
  const testing_support::CapturedLog log;
  const ConfigManager config = settings("left_auto_click: {interval_sec: fast}\n");
  EXPECT_EQ(read_auto_click_timing(config).interval_sec, 0.2);
  EXPECT_THAT(log.messages(), ElementsAre(HasSubstr("left_auto_click.interval_sec")));
}

}  // namespace
}  // namespace corvane
