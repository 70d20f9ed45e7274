#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "features/spell/auto_spell.h"
#include "input/player_input.h"
#include "tests/features/spell/recording_spell_card.h"
#include "tests/practice_game/game_fixture.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using std::chrono::steady_clock;
using testing::ElementsAre;

class SpellGameTest : public GameFixture {
 protected:
  SpellGameTest() : GameFixture(QUICK_HASTE) {}

  void finish() {
    ASSERT_TRUE(spell.worker().wait(30s));
    window.run_posted();
  }
  // The keys and clicks of the game's log, a key by its scan code.
  std::vector<std::string> strokes() {
    std::vector<std::string> texts;
    for (const GameEvent& event : game.events()) {
      if (event.event == "key" && event.press) texts.push_back(fmt::format("key {}", event.scan));
      if (event.event == "click" && event.press)
        texts.push_back(fmt::format("click {},{}", event.x, event.y));
    }
    return texts;
  }
  static bool all_is_up() {
    for (int key = platform::VK_F1; key < platform::VK_F1 + 12; ++key) {
      if (is_virtual_key_pressed(key)) return false;
    }
    return !is_virtual_key_pressed(platform::VK_LBUTTON);
  }

  RecordingSpellCard card;
  AutoSpell spell{services, card};
};

TEST_F(SpellGameTest, AnEditedProfileCastsExactlyItsSteps) {
  card.actions.save_profile("預設", "補血", "F5->對自己施法 f12 f5");
  card.actions.cast();
  finish();
  EXPECT_EQ(card.last(), (Shown{"自動施法完成"}));
  ASSERT_TRUE(game.wait_for_count("key", 6));
  EXPECT_THAT(strokes(), ElementsAre("key 63", "click 638,314", "key 88", "key 63"));
  EXPECT_TRUE(all_is_up());
}

TEST_F(SpellGameTest, HasteIsAccumulatedAsPlanned) {
  card.actions.add_profile("累積加速(2h)-村莊", "F7");
  card.forget();
  const auto begun = steady_clock::now();
  card.actions.cast();
  finish();
  EXPECT_GE(steady_clock::now() - begun, 4s);
  EXPECT_EQ(card.last(), (Shown{"加速累積完成：0分04秒達標（2小時）"}));
  ASSERT_TRUE(game.wait_for_count("key", 10));
  EXPECT_THAT(strokes(), ElementsAre("key 65", "key 65", "key 65", "key 65", "key 65"));
  EXPECT_THAT(card.statuses(), testing::Contains("累積加速中：2/4，等待回魔 1 秒（預估剩餘 00:03）"));
}

TEST_F(SpellGameTest, EndsWithinATenthOfASecondAtAnyPoint) {
  card.actions.add_profile("累積加速(2h)-村莊", "F7 對自己施法 F8");
  const auto time_to_end = [&](int point) {
    const bool by_escape = point % 2 == 1;
    card.actions.cast();
    std::this_thread::sleep_for(point * 170ms);  // from the first cast through a countdown into the next cast
    const auto asked = steady_clock::now();
    if (by_escape) {
      player_escape(true);
    } else {
      card.actions.stop();
    }
    finish();
    const auto took = steady_clock::now() - asked;
    if (by_escape) player_escape(false);
    EXPECT_EQ(card.last(), (Shown{by_escape ? "已由 ESC 中止" : "已中止"})) << point;
    EXPECT_TRUE(all_is_up()) << point;
    return took;
  };
  for (int point = 0; point < 12; ++point) {
    auto took = time_to_end(point);
    // A busy machine may hold one up; a fault does so each time.
    for (int again = 0; again < 4 && took >= 100ms; ++again) took = time_to_end(point);
    EXPECT_LT(took, 100ms) << point;
  }
}

}  // namespace
}  // namespace corvane
