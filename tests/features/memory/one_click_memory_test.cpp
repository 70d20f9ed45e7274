#include "features/memory/one_click_memory.h"

#include <gmock/gmock.h>

#include <future>
#include <stdexcept>
#include <thread>

#include "tests/features/feature_fixture.h"
#include "tests/features/memory/memory_cards.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

class OneClickMemoryTest : public FeatureFixture {
 protected:
  OneClickMemoryTest()
      : FeatureFixture(
            "one_click_memory:\n"
            "  step_delay_ms: 100\n"
            "  hotkey_to_click_delay_ms: 0\n"
            "  scroll_anchor_click_delay_ms: 0\n"
            "  remember_to_escape_delay_ms: 0\n") {}

  void run(const OneClickStart& start) {
    card.actions.start(start);
    finish(memory.worker());
  }
  std::string status() const { return card.last().status; }

  RecordingOneClickCard card;
  RecordingSpeedCard speed;
  OneClickMemory memory{services, card, speed};
};

TEST_F(OneClickMemoryTest, RunsOverTheChosenLocations) {
  run({.start_index = 2, .selected_indices = {1, 14, 15}});
  EXPECT_THAT(sent(),
              ElementsAre("key 64", "click 160,748", "type /記憶 \\fD古魯丁-地監入口", "key 1", "key 64",
                          "click 664,738", "click 160,260", "type /記憶 \\f3奇岩-倉庫管理員", "key 1"));
  EXPECT_THAT(card.progress(), ElementsAre("0/28 - ", "14/28 古魯丁-地監入口 卷軸中",
                                           "14/28 古魯丁-地監入口 點擊中", "14/28 古魯丁-地監入口 記憶中",
                                           "14/28 古魯丁-地監入口 完成", "15/28 奇岩-倉庫管理員 卷軸中",
                                           "15/28 奇岩-倉庫管理員 卷軸定位中", "15/28 奇岩-倉庫管理員 點擊中",
                                           "15/28 奇岩-倉庫管理員 記憶中", "15/28 奇岩-倉庫管理員 完成"));
  EXPECT_EQ(status(), "一鍵記憶完成");
  EXPECT_FALSE(card.last().running);
}

// Waits of a run are a tenth of a second here, those inside the sender endless.
TEST_F(OneClickMemoryTest, StopAndEscapeReachIntoEveryStepAndTheNextStartWorks) {
  const OneClickStart start{.start_index = 15, .selected_indices = {15}};
  for (const std::string step : {"key 64", "click 664,738", "click 160,260", "type", "key 1"}) {
    for (const bool by_escape : {false, true}) {
      std::promise<void> reached;
      ASSERT_TRUE(readiness.ensure_ready());
      senders.back()->on_operation = [&](const std::string& operation, const std::stop_token& stop) {
        if (!operation.starts_with(step)) return true;
        reached.set_value();
        return wait_for(stop, 1h);
      };
      card.actions.start(start);
      ASSERT_EQ(reached.get_future().wait_for(10s), std::future_status::ready) << step;

      const auto asked = std::chrono::steady_clock::now();
      if (by_escape) {
        senders.back()->escape_down = true;
      } else {
        card.actions.stop();
        EXPECT_EQ(status(), "停止中");
      }
      finish(memory.worker());
      // The promise is 0.1 s; the rest is for a busy machine.
      EXPECT_LT(std::chrono::steady_clock::now() - asked, 400ms) << step;
      EXPECT_EQ(status(), by_escape ? "已由 ESC 中止" : "已中止") << step;
      EXPECT_FALSE(card.last().running);
      senders.back()->escape_down = false;
    }
  }
  senders.back()->on_operation = on_operation;
  run(start);
  card.actions.stop();  // too late: the result stays
  EXPECT_EQ(status(), "一鍵記憶完成");
  EXPECT_EQ(senders.size(), 1U);
}

TEST_F(OneClickMemoryTest, AnEscapeThatIsDownAlreadyLetsNothingThrough) {
  ASSERT_TRUE(readiness.ensure_ready());
  senders.back()->escape_down = true;
  run({});
  EXPECT_EQ(status(), "已由 ESC 中止");
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(OneClickMemoryTest, AFailedStepEndsTheRunAndRebuildsNoSender) {
  on_operation = [](const std::string& operation, const std::stop_token&) {
    return operation.find("話島-旅館") == std::string::npos;
  };
  run({});
  EXPECT_THAT(sent(), ElementsAre("key 64", "click 162,224", "type /記憶 \\f=話島-旅館"));
  EXPECT_EQ(status(), "第 1 筆失敗：送出失敗：標準輸入模式 送字失敗");
  EXPECT_EQ(senders.size(), 1U);

  game_is_covered = true;
  const auto before = sent();
  run({.start_index = 3});
  EXPECT_EQ(status(), "第 3 筆失敗：點擊位置被遮住或在畫面外，請把面板移開");
  EXPECT_EQ(sent(), before);  // no scroll is opened for it

  game_runs = false;
  run({.start_index = 11});
  EXPECT_EQ(status(), "第 11 筆失敗：找不到遊戲視窗");
}

TEST_F(OneClickMemoryTest, ClicksWhereTheGameIsByThen) {
  on_operation = [this](const std::string& operation, const std::stop_token&) {
    if (operation == "key 64") game_window.left += 300;
    if (operation == "click 964,738") game_window.top += 40;
    return true;
  };
  run({.selected_indices = {15}});
  // It moved under the first click.
  EXPECT_THAT(sent(), ElementsAre("key 64", "click 964,738"));
  EXPECT_EQ(status(), "第 15 筆失敗：送出失敗：標準輸入模式 滑鼠點擊失敗");
}

TEST_F(OneClickMemoryTest, AGameThatClosesAnywhereIsMissing) {
  ASSERT_TRUE(readiness.ensure_ready());
  for (const std::string step : {"key 64", "click 664,738", "click 160,260", "type"}) {
    game_runs = game_comes_to_front = true;
    senders.back()->on_operation = [&](const std::string& operation, const std::stop_token&) {
      if (operation.starts_with(step)) game_runs = game_comes_to_front = false;
      return true;
    };
    run({.selected_indices = {15}});
    EXPECT_EQ(status(), "第 15 筆失敗：找不到遊戲視窗") << step;
    EXPECT_TRUE(sent().back().starts_with(step));
  }
}

TEST_F(OneClickMemoryTest, TheClosingEscapeNeedsTheGameInFront) {
  on_operation = [this](const std::string& operation, const std::stop_token&) {
    game_comes_to_front = !operation.starts_with("type");
    return true;
  };
  run({.selected_indices = {1}});
  EXPECT_TRUE(sent().back().starts_with("type"));
  EXPECT_EQ(status(), "第 1 筆失敗：前景鎖定失敗");
}

TEST_F(OneClickMemoryTest, SaysWhereAListHasToBeScrolledWithoutAnAnchor) {
  const std::string missing = "第 17 筆起須先滾動清單，但尚未設定滾動錨點";
  card.actions.load_points("王族");
  EXPECT_EQ(status(), "已載入「王族」內建座標 51 筆；" + missing);
  window.on_question = [](const Question&) { return false; };
  const auto question = [&](const OneClickStart& start) {
    run(start);
    return window.question();
  };
  const std::string plain = "請確認「說話的卷軸」在 F6 快捷鍵上";
  EXPECT_THAT(question({.start_index = 20}),
              testing::AllOf(testing::StartsWith(plain), testing::HasSubstr(missing)));
  EXPECT_EQ(question({.selected_indices = {1, 16}}), plain);

  const ConfigMapping anchor{{"id", 1}, {"x", 1}, {"y", 1}};
  const ConfigMapping segment{{"start_index", 17}, {"end_index", 51}, {"anchor_id", 1}};
  settings.set("one_click_memory.scroll_anchor_profiles",
               ConfigMapping{{"王族", ConfigMapping{{"anchors", ConfigSequence{anchor}},
                                                    {"segments", ConfigSequence{segment}}}}});
  EXPECT_EQ(question({.start_index = 20}), plain);
  card.actions.load_points("王族");
  EXPECT_EQ(status(), "已載入「王族」內建座標 51 筆");
}

TEST_F(OneClickMemoryTest, AnErrorEndsTheRunAndFreesTheCard) {
  on_operation = [](const std::string&, const std::stop_token&) -> bool {
    throw std::runtime_error("broken");
  };
  run({});
  EXPECT_EQ(status(), "一鍵記憶失敗：執行異常");
  EXPECT_FALSE(card.last().running);
}

TEST_F(OneClickMemoryTest, NothingOfAnotherFeatureGetsIntoALocation) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto sender = senders.back();
  std::jthread other;
  sender->on_operation = [&](const std::string& operation, const std::stop_token&) {
    if (operation == "key 64" && !other.joinable()) {
      other = std::jthread([sender] { sender->tap_scancode(99, 1ms, false, {}, {}); });
    }
    return true;
  };
  run({.selected_indices = {1, 2}});
  other.join();
  const auto all = sent();
  ASSERT_EQ(all.size(), 9U);
  EXPECT_EQ(all[4], "key 99");
}

TEST_F(OneClickMemoryTest, ANewSpeedHoldsForTheRunUnderWay) {
  EXPECT_TRUE(speed.actions.set_interval("1_500"));
  EXPECT_EQ(memory.timing().step_delay, 1500ms);
  EXPECT_TRUE(speed.actions.set_interval(50));
  EXPECT_EQ(memory.timing().click_to_remember_delay, 100ms);
  EXPECT_EQ(ConfigManager(settings_file).get("one_click_memory.step_delay_ms"), ConfigValue(100));
}

TEST_F(OneClickMemoryTest, ASenderMadeForTheRunDoesNotMakeTheCardLookIdle) {
  readiness.on_report([this](const ReadinessReport&) { card.show({"待命"}); });
  card.actions.start({.selected_indices = {1}});
  EXPECT_THAT(card.statuses(), testing::Contains("待命"));
  EXPECT_EQ(status(), "執行中");
  finish(memory.worker());
}

TEST_F(OneClickMemoryTest, SaysWhyNoRunStarts) {
  run({.start_index = 29});
  EXPECT_EQ(status(), "啟動失敗：起始筆超出範圍");
  run({.start_index = 20, .selected_indices = {3}});
  EXPECT_EQ(status(), "起始筆之後沒有可執行的勾選項目");

  window.on_question = [](const Question&) { return false; };
  run({});
  EXPECT_EQ(status(), "已取消：請先確認「說話的卷軸」在 F6 快捷鍵上");
  window.on_question = [](const Question&) -> bool { throw std::runtime_error("no window"); };
  run({});
  EXPECT_EQ(status(), "啟動失敗：無法開啟熱鍵確認視窗");

  // Page Up starts the clicking while the question stands open.
  Worker clicking("clicking", poster(window));
  guard.watch(Feature::AutoClick, clicking);
  window.on_question = [&](const Question&) {
    return clicking.start([](const std::stop_token&) -> Worker::EndReport { return {}; }, {});
  };
  run({});
  EXPECT_THAT(card.statuses(), testing::Contains("啟動失敗：左鍵連點執行中"));
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_FALSE(card.last().running);
}

TEST_F(OneClickMemoryTest, RemembersTheProfileAndItsAnchorsAreChecked) {
  card.actions.load_points(" 妖精");
  EXPECT_EQ(status(), "已載入「妖精」內建座標 50 筆");
  EXPECT_EQ(card.profile, "妖精");
  EXPECT_EQ(ConfigManager(settings_file).get("one_click_memory.active_profile"), ConfigValue("妖精"));

  std::filesystem::remove(settings_file);
  std::filesystem::create_directory(settings_file);
  card.actions.load_points("弓箭手");
  EXPECT_EQ(status(), "已載入「通用」內建座標 28 筆（僅本次有效）");

  const ConfigMapping anchor{{"id", 1}, {"x", 1}, {"y", 1}};
  const ConfigMapping segment{{"start_index", 1}, {"end_index", 29}, {"anchor_id", 1}};
  settings.set("one_click_memory.scroll_anchor_profiles",
               ConfigMapping{{"通用", ConfigMapping{{"anchors", ConfigSequence{anchor}},
                                                    {"segments", ConfigSequence{segment}}}}});
  run({});
  EXPECT_EQ(status(), "啟動失敗：滾動區段設定錯誤（第 1 段索引超出任務數（end=29, total=28））");
}

}  // namespace
}  // namespace corvane
