#include <gmock/gmock.h>

#include <thread>

#include "base/timed_wait.h"
#include "features/diagnosis/key_diagnosis.h"
#include "features/diagnosis/runtime_card_actions.h"
#include "tests/readiness/fake_machine.h"
#include "tests/support/recording_gui.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::Each;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

constexpr const char* CARD = "update_runtime_diagnostic_status";
constexpr const char* FEATURE_LINES[] = {"update_remember_command_status", "update_text_click_status",
                                         "update_one_click_status",        "update_auto_click_status",
                                         "update_auto_spell_status",       "update_auto_type_status"};

class RuntimeCardsTest : public testing::Test {
 protected:
  std::vector<std::string> feature_lines() const {
    std::vector<std::string> texts;
    for (const char* line : FEATURE_LINES) texts.push_back(gui.last(line));
    return texts;
  }
  void finish() {
    for (Worker* worker : guard.workers()) ASSERT_TRUE(worker->wait(10s));
    gui.run_posted();
  }

  RecordingGui gui;
  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("tarnwick.yaml", "{}")};
  FakeMachine fake;
  InputRuntime runtime{settings, folder.path(), fake.machine()};
  FeatureGuard guard;
  RuntimeCardActions actions{runtime, gui, guard};
};

TEST_F(RuntimeCardsTest, ADiagnosisShowsEverywhereWhatTheSenderCanDo) {
  actions.on_ui_runtime_diagnose();
  EXPECT_EQ(gui.last(CARD), "環境檢查完成：可送出");
  EXPECT_THAT(feature_lines(), Each("待命"));

  runtime.recover(*runtime.sender(), "remember_send");
  EXPECT_THAT(gui.last("update_runtime_diagnostic_details"), EndsWith("\nsender_recover=remember_send"));

  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  runtime.recover(*runtime.sender(), "remember_send");
  EXPECT_EQ(gui.last(CARD), fake.sender_error);
  EXPECT_THAT(feature_lines(), Each("環境未就緒：高相容輸入模式初始化失敗"));
}

TEST_F(RuntimeCardsTest, AnOlderReportNeverCoversANewerOne) {
  std::jthread([this] { runtime.diagnose(); }).join();  // its report waits for the window's thread
  fake.diagnostics = missing_driver();
  actions.on_ui_runtime_diagnose();
  const std::string newest = gui.last(CARD);
  EXPECT_THAT(newest, testing::StartsWith("環境未就緒"));
  gui.run_posted();
  EXPECT_EQ(gui.last(CARD), newest);
}

TEST_F(RuntimeCardsTest, ARunningFeatureKeepsItsLineAndRefusesARepair) {
  std::jthread([this] { runtime.diagnose(); }).join();  // shown only once the feature is running
  Worker typing("typing", [](auto) {});
  guard.watch(Feature::AutoType, typing);
  typing.start(
      [](std::stop_token stop) -> Worker::EndReport {
        EXPECT_FALSE(wait_for(stop, 1min));
        return {};
      },
      {});
  gui.run_posted();
  EXPECT_EQ(gui.last(CARD), "環境檢查完成：可送出");
  actions.on_ui_runtime_diagnose();
  EXPECT_THAT(feature_lines(), Each(""));
  actions.on_ui_runtime_repair();
  EXPECT_EQ(gui.last(CARD), "修復失敗：請先停止目前執行中的功能");
  actions.on_ui_runtime_install_interception();
  EXPECT_EQ(gui.last(CARD), "安裝失敗：請先停止目前執行中的功能");
  EXPECT_THAT(gui.shown("set_runtime_repair_running"), IsEmpty());
}

TEST_F(RuntimeCardsTest, ARepairInstallsAndReportsBeforeItsMarkEnds) {
  fake.diagnostics = missing_driver();
  fake.installer = [this] {
    fake.diagnostics = working_driver();
    return InstallerRun::Succeeded;
  };
  actions.on_ui_runtime_repair();
  actions.on_ui_runtime_repair();  // a second press starts nothing
  finish();
  EXPECT_EQ(fake.installer_runs, 1);
  EXPECT_THAT(gui.shown("notify"), ElementsAre("架構偵測診斷", "高相容輸入模式安裝引導", "請重新開機"));
  EXPECT_EQ(gui.last(CARD), "環境檢查完成：可送出");
  EXPECT_THAT(gui.shown("set_runtime_repair_running"), ElementsAre("true", "false"));
  EXPECT_TRUE(runtime.sender());
}

TEST_F(RuntimeCardsTest, AnErrorEndsAsAFailureOnTheCard) {
  fake.diagnostics = missing_driver();
  fake.installer = []() -> InstallerRun { throw std::runtime_error("broken"); };
  actions.on_ui_runtime_repair();
  finish();
  EXPECT_EQ(gui.last(CARD), "修復失敗");
  actions.on_ui_runtime_install_interception();
  finish();
  EXPECT_EQ(gui.last(CARD), "安裝失敗");
  EXPECT_EQ(gui.last("set_runtime_repair_running"), "false");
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
            }};
  }
};

TEST(KeyDiagnosis, PressesTheKeyByEachOfFourWays) {
  RecordingGui gui;
  FeatureGuard guard;
  Strokes strokes;
  strokes.input_taken = false;
  KeyDiagnosis diagnosis(gui, guard, strokes.calls());
  diagnosis.on_ui_diagnose_key_methods("f5", 10ms);
  EXPECT_EQ(gui.last("update_key_diag_status"), "診斷中（F5, hold=10ms）…請切到遊戲視窗觀察");
  diagnosis.on_ui_diagnose_key_methods("f6", 10ms);
  EXPECT_EQ(gui.last("update_key_diag_status"), "診斷正在執行中，請稍候");
  ASSERT_TRUE(guard.workers().front()->wait(30s));
  gui.run_posted();
  EXPECT_THAT(strokes.sent, ElementsAre("SendInput 0 63 8", "SendInput 0 63 10", "keybd_event 0 63 8",
                                        "keybd_event 0 63 10", "keybd_event 116 0 0", "keybd_event 116 0 2",
                                        "SendInput 116 0 0", "SendInput 116 0 2"));
  EXPECT_EQ(gui.last("update_key_diag_status"), "完成 — 2/4 種方法成功送出");
  EXPECT_EQ(gui.last("update_key_diag_details"),
            "  ✗ A: SendInput+Scancode: FAIL: sent=0,0\n"
            "  ✓ B: keybd_event+Scancode: OK\n"
            "  ✓ C: keybd_event+VK: OK\n"
            "  ✗ D: SendInput+VK: FAIL: sent=0,0");
  EXPECT_EQ(gui.last("set_key_diag_running"), "false");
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

TEST(KeyDiagnosis, OtherKeysAreRefusedAtOnce) {
  const auto results = diagnose_key_methods("f13", 200ms, {}, {});
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].label + ": " + results[0].text, "error: 不支援的按鍵: f13");
}

}  // namespace
}  // namespace corvane
