#include <gmock/gmock.h>

#include "features/spell/cast_run.h"
#include "features/spell/haste_run.h"
#include "tests/support/recording_sender.h"

namespace corvane {
namespace {

using enum CastStep;
using testing::ElementsAre;
using testing::IsEmpty;

class CastRunTest : public testing::Test {
 protected:
  SpellResult cast(CastSequence steps) {
    return CastRun(std::move(steps), {.pause_sec = {0, 0}}, desktop, [this] { return sender; })
        .cast(stop.get_token());
  }

  std::optional<WindowRecord> game = WindowRecord{7, 100, 50, 960, 240, "Lineage Classic"};
  WindowHandle in_front = 7;
  bool comes_to_front = true;
  WindowHandle under_pointer = 7;
  std::vector<WinPoint> clicked;
  GameDesktop desktop{.find_game_window = [this] { return game; },
                      .find_game_windows = {},
                      .measure = [this](WindowHandle) { return game; },
                      .program_name = {},
                      .bring_to_front =
                          [this](WindowHandle window, const std::stop_token&) {
                            if (comes_to_front) in_front = window;
                            return comes_to_front;
                          },
                      .is_in_front = [this](WindowHandle window) { return in_front == window; },
                      .window_at = [this](WinPoint) { return under_pointer; },
                      .set_clipboard = {},
                      .responds = [](WindowHandle, const std::stop_token&) { return true; },
                      .watch = {},
                      .holds_left_button = [] { return false; },
                      .holds_modifier = [this] { return holds_modifier; },
                      .chooses_from_list = [] { return false; }};
  bool holds_modifier = false;
  std::shared_ptr<RecordingSender> sender = std::make_shared<RecordingSender>();
  std::stop_source stop;
};

TEST_F(CastRunTest, SendsExactlyItsSteps) {
  EXPECT_EQ(cast({F5, OnSelf, F12, F5}).text, "自動施法完成");
  // Halves round to the even pixel: 478.5 and 78.5 within the client area.
  EXPECT_THAT(sender->sent(), ElementsAre("key 63", "click 578,128", "key 88", "key 63"));
}

TEST_F(CastRunTest, FollowsTheGameAndTheSender) {
  const auto old_sender = sender;
  old_sender->on_operation = [this](const std::string&, const std::stop_token&) {
    game->left = 300;
    in_front = 9;  // the player clicked elsewhere
    sender = std::make_shared<RecordingSender>();
    return true;
  };
  EXPECT_EQ(cast({F5, OnSelf}).end, SpellEnd::Done);
  EXPECT_THAT(old_sender->sent(), ElementsAre("key 63"));
  EXPECT_THAT(sender->sent(), ElementsAre("click 778,128"));
  EXPECT_EQ(in_front, 7U);
}

TEST_F(CastRunTest, SaysWhatWentWrong) {
  const struct {
    std::function<void()> trouble;
    const char* text;
  } cases[] = {
      {[this] { game.reset(); }, "自動施法失敗：找不到遊戲視窗"},
      {[this] { in_front = 9, comes_to_front = false; }, "自動施法失敗：前景鎖定失敗"},
      {[this] { sender = nullptr; }, "自動施法失敗：高相容輸入模式 初始化失敗"},
      {[this] {
         sender->on_operation = [](const std::string&, const std::stop_token&) -> bool {
           throw std::runtime_error("no display");
         };
       },
       "自動施法失敗：標準輸入模式 按鍵送出異常（F12）"},
      {[this] {
         sender->on_operation = [this](const std::string& operation, const std::stop_token&) {
           if (operation.starts_with("click")) game->left = 300;  // dragged away under the click
           return true;
         };
       },
       "自動施法失敗：標準輸入模式 滑鼠點擊失敗（對自己施法）"},
      {[this] { under_pointer = 9; }, "自動施法失敗：點擊位置被遮住或在畫面外，請把面板移開"},
      {[this] {
         sender->on_operation = [](const std::string& operation, const std::stop_token&) {
           return operation != "click 578,128";
         };
       },
       "自動施法失敗：標準輸入模式 滑鼠點擊失敗（對自己施法）"},
      {[this] { sender->on_operation = [](const std::string&, const std::stop_token&) { return false; }; },
       "自動施法失敗：標準輸入模式 按鍵送出失敗（F12）"},
  };
  const auto usual_game = game;
  for (const auto& [trouble, text] : cases) {
    game = usual_game;
    in_front = under_pointer = 7;
    comes_to_front = true;
    const auto used = sender = std::make_shared<RecordingSender>();
    trouble();
    const SpellResult result = cast({F12, OnSelf, F1});
    EXPECT_EQ(result.end, SpellEnd::Failed);
    EXPECT_EQ(result.text, text);
    EXPECT_THAT(used->sent(), testing::Not(testing::Contains("key 59"))) << text;
  }
}

TEST_F(CastRunTest, TakesAStepCutShortForTheStopThatItIs) {
  sender->on_operation = [this](const std::string&, const std::stop_token&) { return !stop.request_stop(); };
  EXPECT_EQ(cast({F5, F6}).end, SpellEnd::Stopped);
  EXPECT_THAT(sender->sent(), ElementsAre("key 63"));
}

class HasteRunTest : public testing::Test {
 protected:
  SpellResult run(const HastePlan& plan) {
    return accumulate_haste(
        plan,
        {.cast =
             [this](const std::stop_token&) {
               shown.push_back("cast");
               return results.empty() ? SpellResult{SpellEnd::Done} : take_result();
             },
         .show_progress = [this](std::string text) { shown.push_back(std::move(text)); },
         .wait = [this](const std::stop_token&, std::chrono::seconds) { return waits_left-- > 0; }},
        {});
  }
  SpellResult take_result() {
    const SpellResult result = results.front();
    results.erase(results.begin());
    return result;
  }

  std::vector<SpellResult> results;  // of the first casts; all others succeed
  int waits_left = 10'000;
  std::vector<std::string> shown;
};

TEST_F(HasteRunTest, CountsDownToEachCast) {
  const HastePlan plan = plan_haste({.target = std::chrono::seconds(9),
                                     .haste_per_cast = std::chrono::seconds(5),
                                     .mana_per_cast = 2,
                                     .mana_per_tick = 2,
                                     .tick = std::chrono::seconds(2),
                                     .mana_at_start = 2});
  EXPECT_EQ(run(plan).text, "加速累積完成：0分04秒達標（2小時）");
  EXPECT_THAT(shown, ElementsAre("累積加速中：預施放（0/3）", "cast", "cast", "累積加速中：已施放 1/3",
                                 "累積加速中：2/3，等待回魔 2 秒（預估剩餘 00:04）",
                                 "累積加速中：2/3，等待回魔 1 秒（預估剩餘 00:03）", "cast",
                                 "累積加速中：已施放 2/3", "累積加速中：3/3，等待回魔 2 秒（預估剩餘 00:02）",
                                 "累積加速中：3/3，等待回魔 1 秒（預估剩餘 00:01）", "cast",
                                 "累積加速中：已施放 3/3"));
}

TEST_F(HasteRunTest, EstimatesTheWholeRun) {
  waits_left = 0;
  EXPECT_EQ(run(plan_haste({})).end, SpellEnd::Stopped);
  EXPECT_EQ(shown.back(), "累積加速中：1/8，等待回魔 320 秒（預估剩餘 42:40）");
}

TEST_F(HasteRunTest, GoesOnAfterAFailedFirstCastOnly) {
  results = {{SpellEnd::Failed, "x"}, {SpellEnd::Done}, {SpellEnd::Failed, "自動施法失敗：找不到遊戲視窗"}};
  EXPECT_EQ(run(plan_haste({})).text, "加速累積失敗：自動施法失敗：找不到遊戲視窗");
  EXPECT_EQ(std::ranges::count(shown, "cast"), 3);
}

TEST_F(HasteRunTest, EndsWithAStoppedCast) {
  results = {{SpellEnd::Stopped}};
  EXPECT_EQ(run(plan_haste({})).end, SpellEnd::Stopped);
  EXPECT_EQ(shown.size(), 2U);
}

}  // namespace
}  // namespace corvane
