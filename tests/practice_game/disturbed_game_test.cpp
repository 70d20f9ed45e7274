// What the player does meanwhile: everything still goes to the game that it was meant for, or nowhere.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <thread>

#include "base/timed_wait.h"
#include "features/chat/auto_type.h"
#include "features/chat/leave_party.h"
#include "features/clicks/auto_click.h"
#include "features/clicks/hold_f4.h"
#include "features/memory/one_click_memory.h"
#include "features/memory/remember_command.h"
#include "features/spell/auto_spell.h"
#include "platform/clipboard.h"
#include "platform/window_calls.h"
#include "platform/window_ping.h"
#include "tests/features/chat/recording_chat_cards.h"
#include "tests/features/memory/memory_cards.h"
#include "tests/features/spell/recording_spell_card.h"
#include "tests/platform/test_window.h"
#include "tests/practice_game/game_fixture.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class RecordingClickCard : public RecordingCard<AutoClickCard> {
  void show_interval(double) override {}
};

class DisturbedGameTest : public GameFixture {
 protected:
  DisturbedGameTest()
      : GameFixture(QUICK_HASTE +
                    "one_click_memory:\n"
                    "  step_delay_ms: 500\n") {
    // As the program does, but a test has less time.
    services.game.responds = [](WindowHandle asked, const std::stop_token& stop) {
      return platform::responds(asked, 1s, stop);
    };
    services.game.chooses_from_list = [this] { return list_is_open.load(); };
  }

  void finish(Worker& worker) {
    ASSERT_TRUE(worker.wait(30s));
    window.run_posted();
  }
  static void xdotool(const std::string& command) {
    ASSERT_EQ(std::system(("xdotool " + command).c_str()), 0);
  }
  static void bring_to_front(const GameClient& other) {
    ASSERT_TRUE(platform::SetForegroundWindow(other.window()));
  }
  std::string title_bar() const {
    const auto frame = platform::GetWindowRect(game.window());
    return fmt::format("{} {}", frame->left + 200, frame->top + 8);
  }

  std::atomic<bool> list_is_open = false;
};

TEST_F(DisturbedGameTest, ALineThatLosesTheFrontIsSaidWholeOrNot) {
  GameClient other({.title = "Notes", .width = 300, .height = 300, .x = 1500});
  bring_to_front(game);
  RecordingCard<RememberCard> card;
  RememberCommand remember(services, card);
  ASSERT_TRUE(platform::set_clipboard_text("the player's own"));
  const std::string line = "/記憶 \\fR銀騎士村莊的旅館與倉庫以及傳送師";
  services.chat.typing.text_key_delay = 20ms;

  card.actions.send(line);
  ASSERT_TRUE(game.wait_for_count("char", 10));
  const auto sender = readiness.sender();
  bring_to_front(other);
  finish(remember.worker());
  EXPECT_EQ(card.last().status, "已送出");
  ASSERT_TRUE(game.wait_for_count("chat", 1));
  EXPECT_EQ(game.events("chat")[0].text, line);
  EXPECT_LE(other.events("char").size(), 1U);
  EXPECT_THAT(other.events("paste"), IsEmpty());
  EXPECT_EQ(readiness.sender(), sender);
  xdotool("key --clearmodifiers Return ctrl+v");
  ASSERT_TRUE(game.wait_for_count("paste", 1));
  EXPECT_EQ(game.events("paste")[0].text, "the player's own");
}

TEST_F(DisturbedGameTest, AGameThatHangsGetsNothing) {
  RecordingCard<RememberCard> remember_card;
  RecordingSpellCard spell_card;
  RecordingCard<LeavePartyCard> party_card;
  RecordingOneClickCard memory_card;
  RecordingSpeedCard speed_card;
  RememberCommand remember(services, remember_card);
  AutoSpell spell(services, spell_card);
  LeaveParty party(services, party_card);
  OneClickMemory memory(services, memory_card, speed_card);
  ASSERT_TRUE(readiness.ensure_ready());
  const auto sender = readiness.sender();

  game.freeze();
  remember_card.actions.send("/記憶");
  finish(remember.worker());
  EXPECT_EQ(remember_card.last().status, "送出失敗：遊戲沒有回應");
  spell_card.actions.cast();
  finish(spell.worker());
  EXPECT_EQ(spell_card.last().status, "自動施法失敗：遊戲沒有回應");
  party_card.actions.leave();
  finish(party.worker());
  EXPECT_EQ(party_card.last().status, "退隊失敗：遊戲沒有回應");
  memory_card.actions.start({});
  finish(memory.worker());
  EXPECT_EQ(memory_card.last().status, "第 1 筆失敗：遊戲沒有回應");
  EXPECT_EQ(readiness.sender(), sender);

  game.thaw();
  ASSERT_TRUE(platform::responds(game.window(), 10s, {}));
  EXPECT_THAT(game.steps(), IsEmpty());
  EXPECT_THAT(game.events("key"), IsEmpty());
}

TEST_F(DisturbedGameTest, AStopEndsTheWaitForAGameThatHangs) {
  services.game.responds = [](WindowHandle asked, const std::stop_token& stop) {
    return platform::responds(asked, 20s, stop);
  };
  RecordingAutoTypeCard type_card;
  RecordingOneClickCard memory_card;
  RecordingSpeedCard speed_card;
  AutoType type(services, type_card);
  OneClickMemory memory(services, memory_card, speed_card);
  game.freeze();
  type_card.actions.start("組隊", 1);
  memory_card.actions.start({});
  std::this_thread::sleep_for(500ms);
  const auto asked = std::chrono::steady_clock::now();
  type_card.actions.stop();
  memory_card.actions.stop();
  finish(type.run().worker());
  finish(memory.worker());
  EXPECT_LT(std::chrono::steady_clock::now() - asked, 5s);
  EXPECT_THAT(memory_card.progress(), Not(Contains(HasSubstr("完成"))));
}

TEST_F(DisturbedGameTest, ClicksAndPickingUpLeaveOffWhileTheGameHangs) {
  RecordingClickCard click_card;
  RecordingCard<HoldF4Card> f4_card;
  AutoClick clicks(services, click_card);
  HoldF4 hold_f4(services, f4_card);
  xdotool(fmt::format("mousemove {} {}", 500, 500));
  click_card.actions.start(0.05);
  f4_card.actions.start();
  ASSERT_TRUE(game.wait_for_count("click", 10));
  game.freeze();
  std::this_thread::sleep_for(4s);
  const double woken =
      std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
  game.thaw();
  ASSERT_TRUE(game.wait_until([&](const auto& events) { return events.back().time > woken + 1500; }));
  const auto burst = std::ranges::count_if(
      game.events(), [&](const GameEvent& event) { return event.press && event.time < woken + 100; });
  const auto before = std::ranges::count_if(
      game.events(), [&](const GameEvent& event) { return event.press && event.time < woken - 4000; });
  EXPECT_LT(burst - before, 40) << "all of 4 s would be over 90";
  click_card.actions.stop();
  f4_card.actions.stop();
  finish(clicks.worker());
  finish(hold_f4.worker());
}

TEST_F(DisturbedGameTest, ClicksAndPickingUpGoOnInAGameThatWasStartedAgain) {
  RecordingClickCard click_card;
  RecordingCard<HoldF4Card> f4_card;
  AutoClick clicks(services, click_card);
  HoldF4 hold_f4(services, f4_card);
  std::optional<GameClient> mine(std::in_place);
  xdotool("mousemove 500 500");
  click_card.actions.start(0.05);
  f4_card.actions.start();
  const auto goes_on = [&] { return mine->wait_for_count("click", 4) && mine->wait_for_count("key", 4); };
  ASSERT_TRUE(goes_on());

  mine.reset();
  mine.emplace();
  EXPECT_TRUE(goes_on());

  // Another program takes the number of the game's window, and the game gets a new one. A folder named after
  // it and a second client that was opened meanwhile are not the game.
  const auto number = mine->window();
  GameClient second;
  bring_to_front(*mine);
  second.forget();
  mine.reset();
  std::optional<GameClient> notes(std::in_place, GameOptions{.title = "Notes"});
  EXPECT_EQ(notes->window(), number);
  platform::TestWindow folder_window("Lineage Classic", {100, 100, 1300, 900});
  folder_window.map_in_front();
  for (const GameClient* other : {&second, &game}) {
    std::this_thread::sleep_for(500ms);
    bring_to_front(*other);
  }
  std::this_thread::sleep_for(500ms);
  mine.emplace();
  EXPECT_TRUE(goes_on());
  for (GameClient* other : {&*notes, &second, &game}) {
    // One may have been on its way when the game closed. A run that went on here would send several.
    for (const char* kind : {"click", "key"})
      EXPECT_LE(std::ranges::count_if(other->events(kind), &GameEvent::press), 1) << kind;
  }
  click_card.actions.stop();
  f4_card.actions.stop();
  finish(clicks.worker());
  finish(hold_f4.worker());
}

TEST_F(DisturbedGameTest, ARunKeepsTheGameThatItBeganWith) {
  RecordingSpellCard card;
  AutoSpell spell(services, card);
  card.actions.add_profile("累積加速(2h)-村莊", "F7");
  std::optional<GameClient> other(std::in_place, GameOptions{.x = 300});
  bring_to_front(game);
  card.actions.cast();
  ASSERT_TRUE(game.wait_for_count("key", 2));
  bring_to_front(*other);
  finish(spell.worker());
  EXPECT_EQ(card.last().status, "加速累積完成：0分04秒達標（2小時）");
  ASSERT_TRUE(game.wait_for_count("key", 10));
  EXPECT_THAT(other->events("key"), IsEmpty());

  bring_to_front(*other);
  other->forget();
  card.actions.cast();
  ASSERT_TRUE(other->wait_for_count("key", 2));
  game.forget();
  other.reset();
  finish(spell.worker());
  EXPECT_EQ(card.last().status, "加速累積失敗：自動施法失敗：找不到遊戲視窗");
  EXPECT_THAT(game.events("key"), IsEmpty());
}

// Keys would be swallowed then, without a sign.
TEST_F(DisturbedGameTest, ACastWaitsForWhatSwallowsKeysAndSaysWhatItWas) {
  RecordingSpellCard card;
  AutoSpell spell(services, card);
  card.actions.save_profile("預設", "補血", "F5");
  const struct {
    std::function<void()> begin;
    std::function<void()> end;
    const char* failure;
  } cases[] = {
      {[this] { xdotool("mousemove " + title_bar() + " mousedown 1"); }, [] { xdotool("mouseup 1"); },
       "自動施法失敗：正在拖曳視窗"},
      {[this] { list_is_open = true; }, [this] { list_is_open = false; },
       "自動施法失敗：請先關閉面板上展開的清單"},
      {[] { xdotool("keydown ctrl"); }, [] { xdotool("keyup ctrl"); }, "自動施法失敗：請放開 Ctrl 鍵"},
  };
  for (const auto& [begin, end, failure] : cases) {
    SCOPED_TRACE(failure);
    begin();
    game.forget();
    card.actions.cast();
    finish(spell.worker());
    EXPECT_EQ(card.last().status, failure);
    card.actions.cast();
    std::this_thread::sleep_for(500ms);
    end();
    finish(spell.worker());
    EXPECT_EQ(card.last().status, "自動施法完成");
    const auto is_f5 = [](const GameEvent& event) { return event.scan == 63; };
    EXPECT_TRUE(
        game.wait_until([&](const auto& events) { return std::ranges::count_if(events, is_f5) == 2; }));
  }
}

// The desktop would swallow the press.
TEST_F(DisturbedGameTest, AClickWaitsUntilThePlayerLetsGoOfTheButton) {
  RecordingSpellCard card;
  AutoSpell spell(services, card);
  card.actions.save_profile("預設", "補血", "對自己施法");
  xdotool("mousemove 900 700 mousedown 1");
  card.actions.cast();
  finish(spell.worker());
  EXPECT_EQ(card.last().status, "自動施法失敗：請放開滑鼠左鍵");
  card.actions.cast();
  std::this_thread::sleep_for(500ms);
  xdotool("mouseup 1");
  finish(spell.worker());
  EXPECT_EQ(card.last().status, "自動施法完成");
  ASSERT_TRUE(game.wait_for_count("click", 4));
  EXPECT_THAT(game.steps(), testing::ElementsAre("click 800,620", "click 638,314"));
}

TEST_F(DisturbedGameTest, AccumulatingHasteWaitsForAHeldKey) {
  RecordingSpellCard card;
  AutoSpell spell(services, card);
  card.actions.add_profile("累積加速(2h)-村莊", "F7");
  card.actions.cast();
  ASSERT_TRUE(game.wait_for_count("key", 2));
  xdotool("keydown ctrl");
  const auto asked = [&] { return std::ranges::count(card.statuses(), "累積加速中：請放開 Ctrl 鍵") > 0; };
  for (int waits = 0; waits < 500 && !asked(); ++waits) std::this_thread::sleep_for(10ms);
  EXPECT_TRUE(asked());
  const auto turn = readiness.sender()->take_turn();
  EXPECT_TRUE(turn) << "others may go on";
  xdotool("keyup ctrl");
  const_cast<std::optional<InputSender::Turn>&>(turn).reset();
  finish(spell.worker());
  EXPECT_EQ(card.last().status, "加速累積完成：0分04秒達標（2小時）");
}

}  // namespace
}  // namespace corvane
