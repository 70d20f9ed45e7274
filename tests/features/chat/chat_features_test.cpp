#include <gmock/gmock.h>

#include <atomic>
#include <thread>
#include <utility>

#include "base/timed_wait.h"
#include "features/chat/auto_type.h"
#include "features/chat/leave_party.h"
#include "features/chat/quick_phrase.h"
#include "tests/features/chat/recording_chat_cards.h"
#include "tests/features/feature_fixture.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class ChatFeaturesTest : public FeatureFixture {
 protected:
  bool wait_for(const std::function<bool()>& condition) {
    for (int i = 0; i < 10'000; ++i) {
      window.run_posted();
      if (condition()) return true;
      std::this_thread::sleep_for(2ms);
    }
    return false;
  }
  // Keeps a line under way until it is let go on.
  void hold_line(const std::string& line) {
    on_operation = [this, line](const std::string& operation, const std::stop_token& stop) {
      if (operation != "type " + line) return true;
      line_is_under_way = true;
      while (!line_may_end && !stop.stop_requested()) std::this_thread::sleep_for(1ms);
      return true;
    };
  }

  std::atomic<bool> line_is_under_way = false;
  std::atomic<bool> line_may_end = false;
  RecordingAutoTypeCard typing_card;
  RecordingQuickPhraseCard phrase_card;
  RecordingCard<LeavePartyCard> party_card;
  AutoType typing{services, typing_card};
  QuickPhrase phrases{services, phrase_card, typing.run()};
  LeaveParty party{services, party_card};
};

TEST_F(ChatFeaturesTest, AStartKeepsItsTextAndAStopLetsTheLineFinish) {
  hold_line("乙");
  typing_card.actions.start("甲\n\n 乙 ", 0.1);
  EXPECT_EQ(typing_card.last(), (Shown{"自動說話中：2 句，基準 0.20s", true}));
  EXPECT_EQ(settings.get("input.auto_type_text"), ConfigValue("甲\n乙"));
  EXPECT_EQ(settings.get("input.auto_type_interval_sec"), ConfigValue(0.2));
  EXPECT_EQ(typing_card.interval, 0.2);
  typing_card.actions.start("丙", 1);
  EXPECT_EQ(typing_card.last(), (Shown{"自動說話已在執行中", true}));

  ASSERT_TRUE(wait_for([&] { return line_is_under_way.load(); }));
  typing_card.actions.stop();
  EXPECT_EQ(typing_card.last(), (Shown{"停止中", true}));
  EXPECT_FALSE(typing.run().worker().wait(50ms));
  line_may_end = true;
  finish(typing.run().worker());
  EXPECT_THAT(sent(), ElementsAre("type 甲", "type 乙"));
  EXPECT_EQ(typing_card.last(), Shown{"已停止"});
}

TEST_F(ChatFeaturesTest, WhatCannotStartSaysWhyOnAnIdleCard) {
  typing_card.actions.start(" 　\n", 1);
  EXPECT_EQ(typing_card.last(), Shown{"請先輸入文字"});
  input_ready = false;
  typing_card.actions.start("甲", 1);
  EXPECT_EQ(typing_card.last().status, readiness.status().text);
  EXPECT_FALSE(typing_card.last().running);
  EXPECT_FALSE(settings.get("input.auto_type_text"));
  party_card.actions.leave();
  EXPECT_THAT(party_card.last().status,
              testing::AllOf(testing::StartsWith("環境未就緒："), testing::EndsWith(" 初始化失敗")));
  EXPECT_THAT(senders, IsEmpty());
}

TEST_F(ChatFeaturesTest, ADeadSenderIsRenewedAndTheRunGoesOnThroughTheNewOne) {
  ASSERT_TRUE(readiness.ensure_ready());
  senders[0]->close();
  typing_card.actions.start("甲", 0.2);
  ASSERT_TRUE(wait_for([&] {
    const auto current = std::dynamic_pointer_cast<RecordingSender>(readiness.sender());
    return current && current->sent().size() >= 3;
  }));
  typing_card.actions.stop();
  finish(typing.run().worker());
  EXPECT_EQ(senders.size(), 2U);
  EXPECT_THAT(senders[1]->sent(), testing::Each("type 甲"));
  EXPECT_THAT(typing_card.statuses(), Not(Contains(testing::HasSubstr("失敗"))));
}

TEST_F(ChatFeaturesTest, AQuickPhraseWaitsForTheLineUnderWayAndHasTheLastWord) {
  hold_line("甲");
  typing_card.actions.start("甲", 8);
  ASSERT_TRUE(wait_for([&] { return line_is_under_way.load(); }));
  phrase_card.actions.send("　");
  EXPECT_EQ(phrase_card.last().status, "請先輸入話術內容");
  phrase_card.actions.send(" 謝 ~ ");
  EXPECT_EQ(typing_card.last().status, "已停止自動說話，送出快速話術中");
  phrase_card.actions.send("再來");
  EXPECT_EQ(phrase_card.last().status, "快捷話術送出中");
  EXPECT_THAT(sent(), ElementsAre("type 甲"));

  line_may_end = true;
  ASSERT_TRUE(wait_for([&] { return phrase_card.last().status == "已送出"; }));
  EXPECT_THAT(sent(), ElementsAre("type 甲", "type 謝 ~"));
  EXPECT_EQ(typing_card.last(), Shown{"已停止自動說話，送出快速話術中"});
}

TEST_F(ChatFeaturesTest, AutoTypeStaysStoppedForAPhraseThatIsRefused) {
  Worker clicks("clicks", poster(window));
  guard.watch(Feature::AutoClick, clicks);
  clicks.start(
      [](const std::stop_token& stop) {
        while (corvane::wait_for(stop, 1s)) continue;
        return Worker::EndReport();
      },
      {});
  typing_card.actions.start("甲", 60);
  phrase_card.actions.send("謝~");
  ASSERT_TRUE(wait_for([&] { return !phrase_card.last().status.empty(); }));
  EXPECT_EQ(phrase_card.last().status, "送出失敗：左鍵連點執行中");
  EXPECT_FALSE(typing_card.last().running);
  EXPECT_THAT(sent(), Not(Contains("type 謝~")));
}

TEST_F(ChatFeaturesTest, AStopCallsAWaitingPhraseOff) {
  hold_line("甲");
  typing_card.actions.start("甲", 8);
  ASSERT_TRUE(wait_for([&] { return line_is_under_way.load(); }));
  phrase_card.actions.send("謝~");
  typing_card.actions.stop();
  line_may_end = true;
  finish(typing.run().worker());
  EXPECT_EQ(typing_card.last(), Shown{"已停止"});
  EXPECT_FALSE(phrases.worker().running());
  EXPECT_THAT(sent(), ElementsAre("type 甲"));
}

TEST_F(ChatFeaturesTest, LeavingAPartyClicksWhereTheGameShowsIt) {
  ASSERT_TRUE(readiness.ensure_ready());
  game_window = {7, 100, 50, 1024, 768, "Lineage Classic"};
  party_card.actions.leave();
  finish(party.worker());
  EXPECT_THAT(sent(),
              ElementsAre("hold 29", "key 46", "release 29", "click 132,142", "click 132,143", "key 1"));
  EXPECT_THAT(party_card.statuses(), ElementsAre("退隊執行中，請稍候", "退隊完成"));
}

TEST_F(ChatFeaturesTest, CtrlIsLetGoHoweverLeavingEnds) {
  ASSERT_TRUE(readiness.ensure_ready());
  const struct {
    const char* failing;
    bool throws;
    const char* status;
    std::vector<std::string> sent;
  } cases[] = {
      {"hold 29", false, "退隊失敗：標準輸入模式 Ctrl 按下失敗", {"hold 29", "release 29"}},
      {"key 46", false, "退隊失敗：標準輸入模式 C 鍵送出失敗", {"hold 29", "key 46", "release 29"}},
      {"key 46", true, "退隊失敗：發生例外", {"hold 29", "key 46", "release 29"}},
  };
  for (const auto& c : cases) {
    senders[0]->on_operation = [&](const std::string& operation, const std::stop_token&) {
      if (operation != c.failing) return true;
      if (c.throws) throw std::runtime_error("broken");
      return false;
    };
    const std::size_t before = sent().size();
    party_card.actions.leave();
    finish(party.worker());
    EXPECT_EQ(party_card.last().status, c.status);
    const auto all = sent();
    EXPECT_EQ(std::vector(all.begin() + static_cast<std::ptrdiff_t>(before), all.end()), c.sent);
  }

  const std::size_t before = sent().size();
  game_is_covered = true;
  party_card.actions.leave();
  finish(party.worker());
  EXPECT_EQ(party_card.last().status, "退隊失敗：點擊位置被遮住或在畫面外，請把面板移開");
  EXPECT_EQ(sent().size(), before);
}

// An Esc also closes what the game has open there: further keys and clicks would act on the game itself.
TEST_F(ChatFeaturesTest, EscapeEndsAPhraseAndLeavingAtOnce) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto escape_in = [&](const std::string& step) {
    senders[0]->escape_down = false;
    senders[0]->on_operation = [&, step](const std::string& operation, const std::stop_token& stop) {
      if (operation != step) return true;
      senders[0]->escape_down = true;
      return corvane::wait_for(stop, 20s);
    };
  };
  escape_in("type 謝~");
  phrase_card.actions.send("謝~");
  finish(phrases.worker());
  EXPECT_EQ(phrase_card.last(), Shown{"已由 ESC 中止"});

  escape_in("click 165,235");
  game_window = {7, 100, 50, 2048, 1536, "Lineage Classic"};
  party_card.actions.leave();
  finish(party.worker());
  EXPECT_EQ(party_card.last(), Shown{"已由 ESC 中止"});
  EXPECT_EQ(sent().back(), "click 165,235");
}

TEST_F(ChatFeaturesTest, ARepeatedLineThatEscapeClosedIsSaidAgain) {
  ASSERT_TRUE(readiness.ensure_ready());
  senders[0]->on_operation = [this, closed = false](const std::string&, const std::stop_token& stop) mutable {
    if (std::exchange(closed, true)) return true;
    senders[0]->escape_down = true;
    const bool whole = corvane::wait_for(stop, 20s);
    senders[0]->escape_down = false;
    return whole;
  };
  typing_card.actions.start("甲\n乙", 0.2);
  ASSERT_TRUE(wait_for([&] { return sent().size() >= 3; }));
  typing_card.actions.stop();
  finish(typing.run().worker());
  const auto lines = sent();
  EXPECT_THAT(std::vector(lines.begin(), lines.begin() + 3), ElementsAre("type 甲", "type 甲", "type 乙"));
  EXPECT_THAT(typing_card.statuses(), Not(Contains(testing::HasSubstr("中止"))));
}

TEST_F(ChatFeaturesTest, AnEditIsKeptAndShown) {
  typing_card.actions.add_template({"001", "一"});
  EXPECT_EQ(typing_card.last().status, "已新增模板：001");
  EXPECT_EQ(typing_card.templates->active(), (ChatTemplate{"001", "一"}));
  typing_card.actions.apply_template("巡邏喊話");
  EXPECT_EQ(settings.get("input.auto_type_text"), ConfigValue("巡邏中，歡迎私訊。\n有需要請密。"));
  ConfigManager next_start(settings_file);
  EXPECT_EQ(load_chat_templates(next_start).rows(), typing_card.templates->rows());

  std::filesystem::remove(settings_file);
  std::filesystem::create_directory(settings_file);
  typing_card.actions.delete_template("001");
  EXPECT_EQ(typing_card.last().status, "已刪除模板：001（僅本次有效）");
  EXPECT_EQ(typing_card.templates->active().name, "賣加速術");
}

}  // namespace
}  // namespace corvane
