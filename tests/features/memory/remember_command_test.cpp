#include "features/memory/remember_command.h"

#include <gmock/gmock.h>

#include "features/memory/remember_card.h"
#include "tests/features/feature_fixture.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class RememberCommandTest : public FeatureFixture {
 protected:
  void send(const std::string& command) {
    card.actions.send(command);
    finish(remember.worker());
  }
  std::string status() const { return card.last().status; }

  RecordingCard<RememberCard> card;
  RememberCommand remember{services, card};
};

TEST_F(RememberCommandTest, SendsTheTrimmedCommand) {
  send(" /記憶 \\f=話島-中央　");
  EXPECT_THAT(sent(), ElementsAre("type /記憶 \\f=話島-中央"));
  EXPECT_EQ(status(), "已送出");
  EXPECT_FALSE(card.last().running);
}

TEST_F(RememberCommandTest, ADeadSenderIsRebuiltOnceForOneCommand) {
  ASSERT_TRUE(readiness.ensure_ready());
  senders[0]->close();
  send("/記憶");
  ASSERT_EQ(senders.size(), 2U);
  EXPECT_THAT(senders[1]->sent(), ElementsAre("type /記憶"));
  EXPECT_EQ(status(), "已送出");

  on_operation = [](const std::string&, const std::stop_token&) { return false; };
  senders[1]->close();
  send("/記憶");
  EXPECT_EQ(senders.size(), 3U);
  EXPECT_EQ(status(), "送出失敗：標準輸入模式 送字失敗");
  EXPECT_FALSE(card.last().running);
}

TEST_F(RememberCommandTest, EscapeEndsTheLineThatItClosed) {
  ASSERT_TRUE(readiness.ensure_ready());
  senders[0]->on_operation = [this](const std::string&, const std::stop_token& stop) {
    senders[0]->escape_down = true;
    return wait_for(stop, std::chrono::seconds(20));
  };
  send("/記憶");
  EXPECT_EQ(status(), "已由 ESC 中止");
  EXPECT_EQ(senders.size(), 1U);
}

TEST_F(RememberCommandTest, SaysWhyNothingIsSent) {
  send(" 　");
  EXPECT_EQ(status(), "請先輸入地點名稱");
  EXPECT_THAT(senders, IsEmpty());

  game_runs = false;
  send("/記憶");
  EXPECT_EQ(status(), "找不到遊戲視窗");
  game_runs = true;
  game_comes_to_front = false;
  send("/記憶");
  EXPECT_EQ(status(), "送出失敗：前景鎖定失敗");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_FALSE(card.last().running);
}

TEST_F(RememberCommandTest, ALineThatLostTheGameIsSentAgainButNeverCalledSentElsewhere) {
  clicks_elsewhere = 1;  // a double click on the button
  send("/記憶");
  EXPECT_THAT(sent(), ElementsAre("type /記憶", "type /記憶"));
  EXPECT_EQ(status(), "已送出");

  clicks_elsewhere = 2;
  send("/記憶");
  EXPECT_EQ(status(), "送出失敗：前景鎖定失敗");
  EXPECT_EQ(senders.size(), 1U);
}

TEST_F(RememberCommandTest, InputThatIsNotReadyIsExplained) {
  input_ready = false;
  send("/記憶");
  EXPECT_EQ(status(), readiness.status().text);
  EXPECT_NE(status(), "");
  EXPECT_FALSE(card.last().running);
}

TEST_F(RememberCommandTest, AnErrorFreesTheCard) {
  on_operation = [](const std::string&, const std::stop_token&) -> bool {
    throw std::runtime_error("broken");
  };
  send("/記憶");
  EXPECT_EQ(status(), "送出失敗");
  EXPECT_FALSE(card.last().running);
}

TEST_F(RememberCommandTest, PastesWhatItPutOnTheClipboard) {
  ASSERT_TRUE(settings.store({{"input.remember_send_mode", " Clipboard_Paste"}}));
  ASSERT_TRUE(readiness.ensure_ready());
  EXPECT_EQ(send_chat_command("話", *TargetGame::find(services.game), *senders[0],
                              read_chat_send_settings(settings)),
            SendResult::Ok);
  EXPECT_EQ(clipboard, "話");
  EXPECT_THAT(sent(), ElementsAre("paste"));
}

}  // namespace
}  // namespace corvane
