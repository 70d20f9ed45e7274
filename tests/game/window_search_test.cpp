#include "game/window_search.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "tests/platform/test_window.h"

namespace corvane {
namespace {

using platform::TestWindow;

TEST(WindowTitle, TheNearerATitleTheHigherItsScore) {
  struct Case {
    const char* expected;
    const char* title;
    int score;
  };
  const Case cases[] = {
      {"Lineage Classic", " LINEAGE \u3000classic", 1015},
      {"Lineage Classic", "[Lineage Classic] 1.2", 915},
      {"Lineage-Classic", "Lineage Classic", 507},
      {"Lineage Classic", "Lineage", 507},
      {"Lineage 2", "2", 0},
      {"天堂 99", "天堂", 502},
      {"天堂 99", "99", 0},
      {"天堂 ９９", "９９", 0},
      {"Lineage", "", 0},
      {"", "", 1},
      {" ", "anything", 1},
  };
  for (const auto& [expected, title, score] : cases) {
    EXPECT_EQ(window_title_match_score(expected, title), score) << expected << " / " << title;
  }
}

TEST(WindowTitle, KeywordsIgnoreCaseAndWhiteSpaceAndAnEmptyOneMatchesNothing) {
  EXPECT_TRUE(contains_any_keyword("CORVANE  - Lineage", {"", "corvane -"}));
  EXPECT_FALSE(contains_any_keyword("Lineage", {"", " "}));
  EXPECT_FALSE(contains_any_keyword("", {"x"}));
}

TEST(WindowTitle, AProgramThatShowsSomethingAboutTheGameIsNotTheGame) {
  const struct {
    const char* title;
    const char* wanted;
    bool passed_over;
  } cases[] = {
      {"天堂血盟 - Discord", "Lineage Classic", true},
      {"Lineage Classic — Mozilla Firefox", "Lineage Classic", true},
      {"天堂攻略 - Google Chrome", "Lineage Classic", true},
      {"天堂 - 個人 - Microsoft\u200b Edge", "Lineage Classic", true},
      {"Lineage Classic", "Lineage Classic", false},
      {"Lineage Classic - LINE", "Lineage Classic", false},
      {"Lineage Classic - Braveheart", "Lineage Classic", false},
      {"Discord 血盟 - 天堂", "Lineage Classic", false},
      {"Lineage - Brave", "Lineage - Brave", false},  // the player's own words
  };
  for (const auto& [title, wanted, passed_over] : cases)
    EXPECT_EQ(only_shows_the_game(title, wanted), passed_over) << title;
}

TEST(FindWindow, TheGameIsFoundAmongWindowsThatResembleIt) {
  TestWindow panel("Corvane - Lineage Classic", {0, 30, 1500, 1100});
  TestWindow browser("Lineage Classic - Browser", {0, 30, 1400, 1000});
  TestWindow small("Lineage Classic", {50, 60, 250, 210});
  TestWindow game("  lineage classic ", {201, 103, 1001, 703});
  TestWindow other("天堂", {0, 30, 600, 600});
  for (TestWindow* window : {&small, &game, &panel, &browser, &other}) window->map_in_front();

  const WindowSearch search{"Lineage Classic", {"天堂"}, {"corvane"}};
  EXPECT_EQ(find_window_rect(search), (WindowRecord{game.handle(), 201, 103, 800, 600, "lineage classic"}));
  game.destroy();
  EXPECT_EQ(find_window_rect(search)->handle, small.handle());
  small.destroy();
  EXPECT_EQ(find_window_rect(search)->handle, browser.handle());
  browser.destroy();
  EXPECT_EQ(find_window_rect(search)->handle, other.handle());
  EXPECT_FALSE(find_window_rect({"Lineage Classic", {"天堂"}, {"corvane"}, 900}));
}

TEST(FindWindow, AmongEqualsTheOneInFrontWins) {
  TestWindow first("twin", {100, 100, 300, 300});
  TestWindow second("twin", {400, 100, 600, 300});
  first.map_in_front();
  second.map_in_front();
  EXPECT_EQ(find_window_rect({"twin"})->handle, second.handle());
  ASSERT_TRUE(ensure_window_foreground(first.handle()));
  EXPECT_EQ(find_window_rect({"twin"})->handle, first.handle());
}

TEST(FindWindow, OfSeveralClientsTheOneThatWasUsedLastWins) {
  TestWindow large("Lineage Classic", {100, 100, 1300, 900});
  TestWindow small("Lineage Classic", {400, 100, 1040, 580});
  TestWindow starting("Lineage Classic", {400, 100, 1039, 580});
  TestWindow folder("Lineage Classic - Files", {0, 30, 1500, 1000});
  TestWindow note("lineage classic", {400, 100, 1200, 700});
  TestWindow files("Lineage Classic", {400, 100, 1100, 600});
  const auto process = static_cast<std::uint32_t>(getpid());  // so another program than the clients'
  xcb_change_property(files.x().get(), XCB_PROP_MODE_REPLACE, static_cast<xcb_window_t>(files.handle()),
                      files.x().atom("_NET_WM_PID"), XCB_ATOM_CARDINAL, 32, 1, &process);
  const auto found = [] { return find_window_rect({"Lineage Classic"})->handle; };
  for (TestWindow* window : {&large, &small, &starting, &folder, &note, &files}) window->map_in_front();
  EXPECT_EQ(found(), small.handle());
  ASSERT_TRUE(ensure_window_foreground(large.handle()));
  ASSERT_TRUE(ensure_window_foreground(folder.handle()));
  EXPECT_EQ(found(), large.handle());

  large.minimise();
  EXPECT_EQ(found(), small.handle());
  ASSERT_TRUE(ensure_window_foreground(large.handle()));

  std::vector<WindowHandle> all;
  for (const WindowRecord& window : find_windows({"Lineage Classic"})) all.push_back(window.handle);
  EXPECT_EQ(all, (std::vector{large.handle(), note.handle(), files.handle(), small.handle(),
                              starting.handle(), folder.handle()}));
}

TEST(Foreground, AWindowComesToTheFrontAtItsOwnSize) {
  TestWindow game("game", {201, 103, 1001, 703});
  TestWindow other("other", {0, 30, 1900, 1100});
  game.map_in_front();
  const auto place = find_window_rect({"game"});

  game.minimise();
  other.map_in_front();
  // It flies off to its icon first.
  EXPECT_TRUE(platform::eventually([&] { return find_window_rect({"game"}) == place; }));
  EXPECT_TRUE(ensure_window_foreground(game.handle()));
  EXPECT_EQ(get_foreground_window_handle(), game.handle());
  EXPECT_EQ(find_window_rect({"game"}), place);

  game.maximise();
  const auto maximised = find_window_rect({"game"});
  EXPECT_TRUE(ensure_window_foreground(other.handle()));
  EXPECT_TRUE(ensure_window_foreground(game.handle()));
  EXPECT_EQ(find_window_rect({"game"}), maximised);
}

TEST(Foreground, AWindowOnAnotherWorkspaceIsFoundAndComesToTheFront) {
  TestWindow here("here");
  TestWindow game("game", {201, 103, 1001, 703});
  here.map_in_front();
  game.map_in_front();
  const auto place = find_window_rect({"game"});
  ASSERT_TRUE(place);
  game.move_to_desktop(2);
  EXPECT_EQ(find_window_rect({"game"}), place);
  EXPECT_TRUE(ensure_window_foreground(game.handle()));
  EXPECT_EQ(get_foreground_window_handle(), game.handle());
  EXPECT_EQ(find_window_rect({"game"}), place);
  EXPECT_TRUE(ensure_window_foreground(here.handle()));

  game.minimise();
  EXPECT_TRUE(ensure_window_foreground(game.handle()));
  EXPECT_TRUE(ensure_window_foreground(here.handle()));
}

TEST(Foreground, WhatIsNoWindowDoesNotComeToTheFront) {
  TestWindow gone("gone");
  gone.destroy();
  EXPECT_FALSE(ensure_window_foreground(gone.handle()));
  EXPECT_FALSE(ensure_window_foreground(NO_WINDOW));
}

}  // namespace
}  // namespace corvane
