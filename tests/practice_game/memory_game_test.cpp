#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <thread>

#include "features/memory/one_click_memory.h"
#include "features/memory/remember_command.h"
#include "input/player_input.h"
#include "tests/features/memory/memory_cards.h"
#include "tests/practice_game/game_fixture.h"
#include "tests/support/moving_mouse.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

constexpr int VK_F6 = platform::VK_F1 + 5;

class MemoryGameTest : public GameFixture {
 protected:
  MemoryGameTest()
      : GameFixture(
            "one_click_memory:\n"
            "  step_delay_ms: 100\n"
            "  hotkey_to_click_delay_ms: 100\n"
            "  remember_to_escape_delay_ms: 100\n") {}
};

TEST_F(MemoryGameTest, ACommandArrivesLetterForLetter) {
  for (const auto mode : {ChatSendMode::UnicodeInput, ChatSendMode::ClipboardPaste}) {
    services.chat.mode = mode;
    RecordingCard<RememberCard> card;
    RememberCommand remember(services, card);
    const std::string command = "/記憶 \\fR銀騎-旅館&倉庫 Aa~？";
    card.actions.send(command);
    ASSERT_TRUE(remember.worker().wait(10s));
    window.run_posted();
    EXPECT_EQ(card.last().status, "已送出");
    ASSERT_TRUE(game.wait_for_count("chat", 1));
    EXPECT_EQ(game.events("chat")[0].text, command);
    game.forget();
  }
}

class OneClickGameTest : public MemoryGameTest {
 protected:
  // A run over one location, in which something happens once the game has got the event.
  void run_disturbed(const std::string& kind, const std::function<void()>& disturb) {
    settings.set("one_click_memory.hotkey_to_click_delay_ms", 2000);
    settings.set("one_click_memory.remember_to_escape_delay_ms", 2000);
    OneClickMemory disturbed(services, card, speed);
    card.actions.start({.selected_indices = {1}});
    ASSERT_TRUE(game.wait_for_count(kind, 1));
    disturb();
    ASSERT_TRUE(disturbed.worker().wait(30s));
    window.run_posted();
  }
  void xdotool(const std::string& command) {
    ASSERT_EQ(std::system(fmt::format(fmt::runtime("xdotool " + command), game.window()).c_str()), 0);
  }

  RecordingOneClickCard card;
  RecordingSpeedCard speed;
  OneClickMemory memory{services, card, speed};
};

TEST_F(OneClickGameTest, RunsOverAScrolledList) {
  card.actions.start({.start_index = 9, .selected_indices = {2, 14, 15}});
  ASSERT_TRUE(memory.worker().wait(20s));
  window.run_posted();
  EXPECT_EQ(card.last().status, "一鍵記憶完成");
  ASSERT_TRUE(game.wait_until([](const auto& events) {
    return std::ranges::count_if(events, [](const GameEvent& e) { return e.scan == 1 && !e.press; }) == 4;
  }));
  // Each line begins with an Esc that closes whatever was open.
  EXPECT_THAT(game.steps(),
              ElementsAre("F6", "click 40,465", "Esc", "say /記憶 \\fD古魯丁-地監入口", "Esc", "F6",
                          "click 376,459", "click 40,140", "Esc", "say /記憶 \\f3奇岩-倉庫管理員", "Esc"));
}

TEST_F(OneClickGameTest, ClicksTheRightRowsWhileThePlayerMovesTheMouse) {
  const testing_support::MovingMouse mouse;
  card.actions.start({.selected_indices = {4, 5, 6, 7}});
  ASSERT_TRUE(memory.worker().wait(30s));
  window.run_posted();
  ASSERT_EQ(card.last().status, "一鍵記憶完成");
  ASSERT_TRUE(game.wait_for_count("click", 8));
  std::vector<int> rows;
  for (const GameEvent& click : game.events("click")) rows.push_back(click.y);
  EXPECT_THAT(rows, ElementsAre(196, 196, 213, 213, 236, 236, 250, 250));
}

TEST_F(OneClickGameTest, FollowsAGameThatIsMoved) {
  run_disturbed("key", [this] { xdotool("windowmove {} 400 150"); });
  EXPECT_EQ(card.last().status, "一鍵記憶完成");
  EXPECT_THAT(game.steps(), testing::Contains("click 41,116"));
}

TEST_F(OneClickGameTest, ClosesTheScrollAlsoWhenAnotherWindowTookTheFront) {
  std::optional<GameClient> other;
  run_disturbed("chat", [&] { other.emplace(GameOptions{.title = "Notes", .width = 200, .height = 200}); });
  EXPECT_EQ(card.last().status, "一鍵記憶完成");
  EXPECT_TRUE(game.wait_until([](const auto& events) {
    return !events.empty() && std::ranges::count(events, 1, &GameEvent::scan) == 4;
  }));
  EXPECT_THAT(other->steps(), testing::IsEmpty());
}

TEST_F(OneClickGameTest, MissesAGameThatCloses) {
  run_disturbed("key", [this] { xdotool("windowkill {}"); });
  EXPECT_EQ(card.last().status, "第 1 筆失敗：找不到遊戲視窗");
}

TEST_F(OneClickGameTest, EndsWithinATenthOfASecondAtAnyPoint) {
  const auto time_to_end = [&](int point) {
    const bool by_escape = point % 2 == 1;
    card.actions.start({.start_index = 15});
    std::this_thread::sleep_for(point * 150ms);
    const auto asked = std::chrono::steady_clock::now();
    if (!by_escape) card.actions.stop();
    // The run's own Esc lifts the player's on this display, where both are one keyboard.
    do {
      if (by_escape) player_escape(true);
    } while (!memory.worker().wait(10ms));
    const auto took = std::chrono::steady_clock::now() - asked;
    if (by_escape) player_escape(false);
    for (const int key : {VK_F6, platform::VK_ESCAPE, platform::VK_LBUTTON})
      EXPECT_FALSE(is_virtual_key_pressed(key)) << key;
    window.run_posted();
    EXPECT_EQ(card.last().status, by_escape ? "已由 ESC 中止" : "已中止") << point;
    return took;
  };
  for (int point = 0; point < 10; ++point) {
    auto took = time_to_end(point);
    // A busy machine may hold one up; a fault does so each time.
    for (int again = 0; again < 4 && took >= 100ms; ++again) took = time_to_end(point);
    EXPECT_LT(took, 100ms) << point;
  }
}

}  // namespace
}  // namespace corvane
