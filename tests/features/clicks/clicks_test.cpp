// Auto click and hold F4 over a desktop and senders that only write down what reaches them.
#include <gmock/gmock.h>

#include "features/clicks/auto_click.h"
#include "features/clicks/hold_f4.h"
#include "tests/features/feature_fixture.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::SizeIs;

class RecordingAutoClickCard : public RecordingCard<AutoClickCard> {
 public:
  void show_interval(double seconds) override { interval_sec = seconds; }
  double interval_sec = 0;
};

class ClicksTest : public FeatureFixture {
 protected:
  ClicksTest() : FeatureFixture("{left_auto_click: {interval_sec: 0.5}}") {
    services.game.is_in_front = [this](WindowHandle) {
      world();
      return in_front;
    };
  }

  // The world changes while a worker looks at it, on its own thread.
  std::function<void()> world = [] {};
  bool in_front = true;

  // What each stroke does besides; false: it is refused.
  void on_stroke(std::function<bool()> stroke) {
    on_operation = [stroke = std::move(stroke)](const std::string&, const std::stop_token&) {
      return stroke();
    };
    for (const auto& sender : senders) sender->on_operation = on_operation;
  }
  void stop_after(int strokes, Worker& worker) {
    on_stroke([=, &worker]() mutable {
      if (--strokes == 0) worker.request_stop();
      return true;
    });
  }

  RecordingAutoClickCard click_card;
  RecordingCard<HoldF4Card> f4_card;
};

TEST_F(ClicksTest, ClicksWhereThePointerIsUntilStopped) {
  AutoClick feature(services, click_card);
  EXPECT_EQ(click_card.interval_sec, 0.5);
  stop_after(3, feature.worker());
  click_card.actions.start(0);
  EXPECT_EQ(click_card.last(), (Shown{"左鍵連點中（隨機間隔 0.01~0.01s，僅前景）", true}));
  EXPECT_EQ(click_card.interval_sec, 0.01);
  finish(feature.worker());
  EXPECT_THAT(sent(), ElementsAre("click", "click", "click"));
  EXPECT_EQ(click_card.last(), Shown{"左鍵連點：已停止"});

  click_card.actions.stop();
  EXPECT_EQ(click_card.last(), Shown{"左鍵連點：目前無執行中"});
}

TEST_F(ClicksTest, ClicksOnlyWhatIsTheGame) {
  const WinPoint over_game = pointer;
  const std::vector<std::function<void()>> elsewhere{
      [&] { in_front = false; },       [&] { pointer = {5, 5}; },  [&] { moves_windows = true; },
      [&] { game_is_covered = true; }, [&] { game_runs = false; },  // minimised
      [&] { game_window.left = 900; },           // moved away from under the pointer
  };
  for (const auto& leave : elsewhere) {
    AutoClick feature(services, click_card);
    const std::size_t before = sent().size();
    std::size_t clicked_elsewhere = 0;
    int looks = 0;
    world = [&] {
      if (++looks == 1) leave();
      if (looks != 4) return;
      clicked_elsewhere = sent().size() - before;
      in_front = game_runs = true;
      game_is_covered = moves_windows = false;
      pointer = over_game;
      game_window.left = 100;
    };
    stop_after(1, feature.worker());
    click_card.actions.start(0.01);
    finish(feature.worker());
    EXPECT_EQ(clicked_elsewhere, 0U);
    EXPECT_EQ(sent().size() - before, 1U);
  }
}

TEST_F(ClicksTest, ARefusedClickEndsTheRunButNotARenewedSender) {
  AutoClick feature(services, click_card);
  on_stroke([&] {
    if (senders.size() == 1) readiness.recover(*senders.back(), "another feature");
    return false;
  });
  click_card.actions.start(0.01);
  finish(feature.worker());
  EXPECT_THAT(senders, SizeIs(2));
  EXPECT_THAT(sent(), ElementsAre("click"));
  EXPECT_EQ(click_card.last(), Shown{"左鍵連點失敗：送出失敗：標準輸入模式 滑鼠點擊失敗"});
}

TEST_F(ClicksTest, EscapeEndsBoth) {
  AutoClick clicking(services, click_card);
  HoldF4 holding(services, f4_card);
  on_stroke([&] {
    senders.back()->escape_down = true;
    return true;
  });
  click_card.actions.start(0.01);
  f4_card.actions.start();
  finish(clicking.worker());
  finish(holding.worker());
  EXPECT_EQ(click_card.last(), Shown{"已由 ESC 停止"});
  EXPECT_EQ(f4_card.last(), Shown{"按住 F4：已停止"});
}

TEST_F(ClicksTest, OffAndOnAgainLeavesOneRunAndOffNone) {
  HoldF4 feature(services, f4_card);
  f4_card.actions.start();
  f4_card.actions.stop();
  EXPECT_EQ(f4_card.last(), Shown{"按住 F4：已放開"});
  f4_card.actions.start();
  finish(feature.worker());  // the run that was stopped
  EXPECT_EQ(f4_card.last(), (Shown{"按住 F4 中（撿物品）", true}));
  EXPECT_TRUE(feature.worker().running());

  f4_card.actions.stop();
  f4_card.actions.start();
  f4_card.actions.stop();
  finish(feature.worker());
  EXPECT_EQ(f4_card.last(), Shown{"按住 F4：已停止"});
  EXPECT_FALSE(feature.worker().running());
}

TEST_F(ClicksTest, ARefusalStaysOnTheIdleCard) {
  game_runs = false;
  AutoClick clicking(services, click_card);
  HoldF4 holding(services, f4_card);
  click_card.actions.start(0.2);
  f4_card.actions.start();
  EXPECT_EQ(click_card.last(), Shown{"啟動失敗：找不到遊戲視窗"});
  EXPECT_EQ(f4_card.last(), Shown{"啟動失敗：找不到遊戲視窗"});
}

TEST_F(ClicksTest, ADesktopThatTakesNoInputIsShownInRed) {
  input_ready = false;
  AutoClick clicking(services, click_card);
  HoldF4 holding(services, f4_card);
  click_card.actions.start(0.2);
  f4_card.actions.start();
  EXPECT_THAT(f4_card.last().status, testing::StartsWith("環境未就緒"));
  EXPECT_EQ(f4_card.last_color(), TextColor::Danger);
  EXPECT_EQ(click_card.last_color(), TextColor::Danger);
}

TEST_F(ClicksTest, F4WaitsWhileThePlayerHasHisHandsFull) {
  int looks = 0;
  services.game.holds_modifier = [&] { return ++looks == 2; };  // in the last moment before the first press
  services.game.holds_left_button = [&] {
    pointer.x = looks < 6 ? 5 : 500;  // on the way with the game's title bar
    return true;
  };
  HoldF4 feature(services, f4_card);
  int first_press = 0;
  on_stroke([&] {
    if (first_press == 0) first_press = looks;
    feature.worker().request_stop();
    return true;
  });
  f4_card.actions.start();
  finish(feature.worker());
  EXPECT_GE(first_press, 6);
  EXPECT_EQ(sent().front(), "key 62");
}

TEST_F(ClicksTest, ARefusedF4EndsTheRunAndIsLetGoOf) {
  HoldF4 feature(services, f4_card);
  on_stroke([] { return false; });
  f4_card.actions.start();
  finish(feature.worker());
  EXPECT_THAT(sent(), ElementsAre("key 62", "release 62"));
  EXPECT_EQ(f4_card.last(), Shown{"按住 F4：已停止"});
}

}  // namespace
}  // namespace corvane
