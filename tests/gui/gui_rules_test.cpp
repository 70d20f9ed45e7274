#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "game/chat_colors.h"
#include "gui/typed_interval.h"
#include "gui/window_placement.h"
#include "spare/gui/stat_text.h"

namespace corvane {
namespace {

TEST(WindowPlacement, TakesTheFirstSideWithRoom) {
  const QRect screen(0, 0, 1920, 1080);
  const QSize window(520, 400);
  const struct {
    const char* where;
    QSize window;
    QRect game;
    QPoint place;
  } cases[] = {
      {"above", window, {100, 500, 800, 600}, {240, 96}},
      {"just fits above", window, {100, 404, 800, 600}, {240, 0}},
      {"below", window, {100, 0, 800, 676}, {240, 680}},
      {"right", window, {100, 300, 800, 600}, {904, 300}},
      {"right of a game that begins off the screen", window, {0, -20, 800, 1000}, {804, 0}},
      {"right of a game, but whole", {520, 800}, {100, 300, 800, 700}, {904, 280}},
      {"left", window, {1000, 100, 900, 900}, {476, 100}},
      {"no room beside a full screen", window, {0, 0, 1920, 1080}, {1400, 0}},
      {"no room, more of it on the left", window, {400, 60, 1280, 960}, {1400, 0}},
      {"no room, most of it below", {700, 700}, {690, 20, 1200, 900}, {1220, 380}},
      {"odd difference", window, {100, 500, 501, 500}, {90, 96}},
      {"wider than the screen", {2000, 400}, {100, 500, 800, 600}, {0, 96}},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(place_beside_game(test.window, test.game, screen), test.place) << test.where;
  }
}

TEST(TypedInterval, IsReadAsPlayersWriteNumbers) {
  const struct {
    const char* text;
    double seconds;
  } cases[] = {{" 1.50 ", 1.5}, {"+1", 1}, {"１", 1},          {"0,5", 0.3},
               {"abc", 0.3},    {"", 0.3}, {"-inf", -INFINITY}};
  for (const auto& [text, seconds] : cases) EXPECT_EQ(read_typed_interval(text, 0.3), seconds) << text;
  EXPECT_TRUE(std::isnan(read_typed_interval("nan", 0.3)));
  EXPECT_EQ(interval_text(1.0), "1");
  EXPECT_EQ(interval_text(1234567), "1.23457e+06");
}

TEST(StatDisplay, ShowsThePercentAndWhatIsBehindIt) {
  const struct {
    std::optional<double> fraction;
    StatDetail detail;
    const char* text;
  } cases[] = {
      {{}, {17, 20}, "---"},
      {0.85, {17, 20}, "17/20，85%"},
      {0.5, {10, 100}, "10/100，50%"},
      {0.85, {17, {}}, "85%"},
      {0.85, {{}, 20}, "85%"},
      {0.005, {}, "0%"},
      {0.015, {}, "2%"},
      {0.025, {}, "2%"},
      {1.5, {}, "150%"},
      {-0.001, {}, "-0%"},
      {2.0 / 3, {}, "67%"},
  };
  for (const auto& test : cases) EXPECT_EQ(format_stat_display(test.fraction, test.detail), test.text);
}

TEST(ChatColors, EveryReferenceLocationHasAColorWithARegion) {
  std::set<std::string_view> codes;
  for (const ChatColor& color : CHAT_COLORS) codes.insert(color.code);
  EXPECT_EQ(codes.size(), CHAT_COLORS.size());
  for (const ReferenceLocation& location : REFERENCE_LOCATIONS) {
    const ChatColor* color = find_chat_color(location.color_code);
    ASSERT_NE(color, nullptr) << location.name;
    EXPECT_FALSE(color->region.empty()) << location.name;
  }
}

}  // namespace
}  // namespace corvane
