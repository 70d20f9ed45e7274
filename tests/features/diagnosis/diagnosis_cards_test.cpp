#include <gmock/gmock.h>

#include <thread>

#include "base/timed_wait.h"
#include "features/diagnosis/key_diagnosis.h"
#include "features/diagnosis/readiness_diagnosis.h"
#include "tests/readiness/fake_machine.h"
#include "tests/support/recording_card.h"
#include "tests/support/recording_window.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::Each;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

class RecordingReadinessCard final : public ReadinessCard {
 public:
  Actions actions;
  std::vector<ReadinessCardState> shown{{}};

  void bind(Actions bound) override { actions = std::move(bound); }
  void show(ReadinessCardState state) override { shown.push_back(std::move(state)); }
};

struct OperationCard final : StatusCard {
  CardState state;
  void show(CardState shown) override { state = std::move(shown); }
};

class ReadinessCardTest : public testing::Test {
 protected:
  ReadinessCardTest() { guard.watch(Feature::AutoType, typing, &operation); }
  std::string status() const { return card.shown.back().status.text; }
  void finish() {
    for (Worker* worker : guard.workers()) ASSERT_TRUE(worker->wait(10s));
    window.run_posted();
  }

  RecordingWindow window;
  RecordingReadinessCard card;
  OperationCard operation;
  Worker typing{"typing", poster(window)};
  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("tarnwick.yaml", "{}")};
  FakeMachine fake;
  InputReadiness readiness{settings, folder.path(), fake.machine()};
  FeatureGuard guard;
  FeatureServices services{settings, readiness, guard, window, {}, {}};
  ReadinessDiagnosis diagnosis{services, card};
};

TEST_F(ReadinessCardTest, ADiagnosisShowsEverywhereWhatTheSenderCanDo) {
  card.actions.diagnose();
  EXPECT_EQ(status(), "環境檢查完成：可送出");
  EXPECT_EQ(operation.state, CardState{info("待命")});

  readiness.recover(*readiness.sender(), "remember_send");
  EXPECT_THAT(card.shown.back().details, EndsWith("\nsender_recover=remember_send"));

  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  readiness.recover(*readiness.sender(), "remember_send");
  EXPECT_EQ(status(), fake.sender_error);
  EXPECT_EQ(operation.state, CardState{danger("環境未就緒：高相容輸入模式初始化失敗")});
}

TEST_F(ReadinessCardTest, AnOlderReportNeverCoversANewerOne) {
  std::jthread([this] { readiness.diagnose(); }).join();  // its report waits for the window's thread
  fake.diagnostics = missing_driver();
  card.actions.diagnose();
  const std::string newest = status();
  EXPECT_THAT(newest, testing::StartsWith("環境未就緒"));
  window.run_posted();
  EXPECT_EQ(status(), newest);
}

TEST_F(ReadinessCardTest, ARunningFeatureKeepsItsLineAndRefusesARepair) {
  std::jthread([this] { readiness.diagnose(); }).join();  // shown only once the feature is running
  typing.start(
      [](std::stop_token stop) -> Worker::EndReport {
        EXPECT_FALSE(wait_for(stop, 1min));
        return {};
      },
      {});
  window.run_posted();
  EXPECT_EQ(status(), "環境檢查完成：可送出");
  card.actions.diagnose();
  EXPECT_EQ(operation.state, CardState{});
  card.actions.repair();
  EXPECT_EQ(status(), "修復失敗：請先停止目前執行中的功能");
  card.actions.install_interception();
  EXPECT_EQ(status(), "安裝失敗：請先停止目前執行中的功能");
  EXPECT_TRUE(std::ranges::none_of(card.shown, &ReadinessCardState::repairing));
}

TEST_F(ReadinessCardTest, ARepairInstallsAndReportsBeforeItsMarkEnds) {
  fake.diagnostics = missing_driver();
  fake.installer = [this] {
    fake.diagnostics = working_driver();
    return InstallerRun::Succeeded;
  };
  card.actions.repair();
  card.actions.repair();  // a second press starts nothing
  finish();
  EXPECT_EQ(fake.installer_runs, 1);
  EXPECT_THAT(window.notices(), ElementsAre("架構偵測診斷", "高相容輸入模式安裝引導", "請重新開機"));
  EXPECT_EQ(status(), "環境檢查完成：可送出");
  EXPECT_FALSE(card.shown.back().repairing);
  EXPECT_TRUE(readiness.sender());
}

TEST_F(ReadinessCardTest, AnErrorEndsAsAFailureOnTheCard) {
  fake.diagnostics = missing_driver();
  fake.installer = []() -> InstallerRun { throw std::runtime_error("broken"); };
  card.actions.repair();
  finish();
  EXPECT_EQ(status(), "修復失敗");
  card.actions.install_interception();
  finish();
  EXPECT_EQ(status(), "安裝失敗");
  EXPECT_FALSE(card.shown.back().repairing);
}

// Takes every stroke and writes it down.
struct Strokes {
  std::mutex mutex;
  std::vector<std::string> sent;
  bool input_taken = true;

  KeyCalls calls() {
    const auto note = [this](const char* call, int vk, int scan, unsigned flags) {
      std::lock_guard lock(mutex);
      sent.push_back(std::string(call) + " " + std::to_string(vk) + " " + std::to_string(scan) + " " +
                     std::to_string(flags));
    };
    return {[=, this](const platform::WinInput& input) {
              note("SendInput", input.u.ki.wVk, input.u.ki.wScan, input.u.ki.dwFlags);
              return input_taken;
            },
            [=](std::uint8_t vk, std::uint8_t scan, std::uint32_t flags) {
              note("keybd_event", vk, scan, flags);
              return true;
            },
            [] { return false; }};
  }
};

struct RecordingKeyTestCard final : RecordingCard<KeyTestCard> {
  std::string details;
  void show_details(std::string text) override {
    std::lock_guard lock(mutex_);
    details = std::move(text);
  }
};

TEST(KeyDiagnosis, PressesTheKeyByEachOfFourWays) {
  RecordingWindow window;
  RecordingKeyTestCard card;
  FeatureGuard guard;
  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("tarnwick.yaml", "{}")};
  InputReadiness readiness{settings, folder.path(), FakeMachine().machine()};
  Strokes strokes;
  strokes.input_taken = false;
  const KeyDiagnosis diagnosis({settings, readiness, guard, window, {}, {}}, card, strokes.calls());
  card.actions.diagnose("f5", 10ms);
  EXPECT_EQ(card.last().status, "診斷中（F5, hold=10ms）…請切到遊戲視窗觀察");
  card.actions.diagnose("f6", 10ms);
  EXPECT_EQ(card.last().status, "診斷正在執行中，請稍候");
  ASSERT_TRUE(guard.workers().front()->wait(30s));
  window.run_posted();
  EXPECT_THAT(strokes.sent, ElementsAre("SendInput 0 63 8", "SendInput 0 63 10", "keybd_event 0 63 8",
                                        "keybd_event 0 63 10", "keybd_event 116 0 0", "keybd_event 116 0 2",
                                        "SendInput 116 0 0", "SendInput 116 0 2"));
  EXPECT_EQ(card.last().status, "完成 — 2/4 種方法成功送出");
  EXPECT_EQ(card.details,
            "  ✗ A: SendInput+Scancode: FAIL: sent=0,0\n"
            "  ✓ B: keybd_event+Scancode: OK\n"
            "  ✓ C: keybd_event+VK: OK\n"
            "  ✗ D: SendInput+VK: FAIL: sent=0,0");
  EXPECT_FALSE(card.last().running);
}

TEST(KeyDiagnosis, AStopLetsGoOfTheKey) {
  Strokes strokes;
  std::stop_source stop;
  KeyCalls calls = strokes.calls();
  calls.send_input = [&, send = calls.send_input](const platform::WinInput& input) {
    stop.request_stop();
    return send(input);
  };
  diagnose_key_methods(" F12 ", 1h, calls, stop.get_token());
  EXPECT_THAT(strokes.sent, ElementsAre("SendInput 0 88 8", "SendInput 0 88 10"));
}

TEST(KeyDiagnosis, NoKeyBecomesAShortcutOfTheModifierThatThePlayerHolds) {
  Strokes strokes;
  std::stop_source stop;
  KeyCalls calls = strokes.calls();
  calls.modifier_is_held = [&, looks = 0]() mutable {
    if (++looks == 3) stop.request_stop();
    return true;
  };
  diagnose_key_methods("f4", 200ms, calls, stop.get_token());
  EXPECT_THAT(strokes.sent, IsEmpty());
}

TEST(KeyDiagnosis, OtherKeysAreRefusedAtOnce) {
  const auto results = diagnose_key_methods("f13", 200ms, {}, {});
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].label + ": " + results[0].text, "error: 不支援的按鍵: f13");
}

}  // namespace
}  // namespace corvane
