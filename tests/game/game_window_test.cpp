#include "game/game_window.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;

class GameWindowSettingsTest : public testing::Test {
 protected:
  ConfigManager settings(const char* text) { return ConfigManager(folder_.write("tarnwick.yaml", text)); }
  testing_support::TempFolder folder_;
};

TEST_F(GameWindowSettingsTest, TheGameIsFoundWithoutAnySettings) {
  const WindowSearch search = read_game_window_search(settings("{}"));
  EXPECT_EQ(search.title, "Lineage Classic");
  EXPECT_THAT(search.fallback_keywords, ElementsAre("Lineage", "天堂", "天堂"));
  EXPECT_THAT(search.exclude_titles, ElementsAre("", "Corvane"));
  EXPECT_EQ(search.min_match_score, 1);
}

TEST_F(GameWindowSettingsTest, WindowNamesAreCleanedAndScreenReadingHasItsOwn) {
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

}  // namespace
}  // namespace corvane
