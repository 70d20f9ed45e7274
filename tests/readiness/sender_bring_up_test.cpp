#include "readiness/sender_bring_up.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "tests/support/captured_log.h"
#include "tests/support/fake_driver.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

constexpr const char* CONTEXT_FAILED = "環境未就緒：Interception 初始化失敗（請確認驅動安裝後已重新開機）";
constexpr const char* SEND_FAILED = "環境未就緒：Interception 送出測試失敗（請重新偵測裝置ID）";
constexpr const char* FAILED = "環境未就緒：Interception 初始化失敗";

class SenderBringUpTest : public testing::Test {
 protected:
  SenderBringUpTest() { fake_driver() = {}; }

  ConfigManager settings(const std::string& ids) const {
    return ConfigManager(temp_.write("tarnwick.yaml", "input: {driver_dll_path: " FAKE_DRIVER + ids + "}\n"));
  }

  const testing_support::TempFolder temp_;
  const std::filesystem::path folder_ = temp_.path();
};

TEST_F(SenderBringUpTest, FindsWorkingDevicesOrSaysWhyNot) {
  struct Case {
    const char* name;
    const char* ids;  // in the settings
    std::set<int> keyboards;
    std::set<int> mice;
    bool gives_context;
    int working_keyboard;
    const char* error;  // empty: there is a sender
    int stored_keyboard;
  };
  const Case cases[] = {
      {"defaults work", "", {1}, {11}, true, 1, "", 0},
      {"other devices are found and stored", "", {2}, {12}, true, 2, "", 2},
      {"the first that takes strokes wins", ", driver_keyboard_id: 1", {1, 3, 4}, {11}, true, 4, "", 4},
      {"no number is a failed attempt", ", driver_keyboard_id: abc", {1}, {11}, true, 1, "", 1},
      {"a broken id and no driver", ", driver_keyboard_id: abc", {1}, {11}, false, 1, SEND_FAILED, 0},
      {"no device takes strokes", "", {1}, {11}, true, 9, SEND_FAILED, 0},
      {"no mouse", "", {1}, {}, true, 1, SEND_FAILED, 0},
      {"driver not loaded yet", "", {1}, {11}, false, 1, CONTEXT_FAILED, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    fake_driver() = {.keyboards = c.keyboards, .mice = c.mice, .gives_context = c.gives_context};
    fake_driver().accepts = [&](const DriverStroke& stroke) {
      return stroke.code == 0 || stroke.device == c.working_keyboard;
    };
    auto cfg = settings(c.ids);
    {
      const auto result = init_driver_sender_with_fallback(cfg, folder_);
      EXPECT_EQ(result.error, c.error);
      EXPECT_EQ(result.sender != nullptr, result.error.empty());
      EXPECT_EQ(fake_driver().open_contexts, result.sender ? 1 : 0);
    }
    EXPECT_EQ(fake_driver().open_contexts, 0);
    for (const auto& stroke : fake_driver().strokes)
      EXPECT_NE(stroke.state, stroke.code == 0 ? 1 : 0) << "a press";
    const ConfigManager saved(folder_ / "tarnwick.yaml");
    if (c.stored_keyboard != 0) {
      EXPECT_EQ(saved.get("input.driver_keyboard_id"), ConfigValue(c.stored_keyboard));
      EXPECT_EQ(cfg.get("input.driver_keyboard_id"), ConfigValue(c.stored_keyboard));
    } else {
      EXPECT_FALSE(saved.get("input.driver_mouse_id"));
    }
  }
}

TEST_F(SenderBringUpTest, AMissingOrForeignLibraryIsAPlainFailure) {
  auto cfg = settings("");
  for (const std::filesystem::path& path : {folder_ / "missing.dll", folder_ / "tarnwick.yaml"}) {
    cfg.set("input.driver_dll_path", path.string());
    const auto result = init_driver_sender_with_fallback(cfg, folder_);
    EXPECT_FALSE(result.sender);
    EXPECT_EQ(result.error, FAILED);
  }
}

TEST_F(SenderBringUpTest, PicksTheConfiguredLibraryIfItIsThere) {
  auto cfg = settings("");
  const auto built_in = folder_ / "tools/Lib/x64/interception.dll";
  EXPECT_EQ(pick_interception_dll_path(cfg, folder_), FAKE_DRIVER);
  cfg.set("input.driver_dll_path", "own.dll");
  EXPECT_EQ(pick_interception_dll_path(cfg, folder_), folder_ / "own.dll");
  std::filesystem::create_directories(built_in.parent_path());
  std::ofstream{built_in};
  EXPECT_EQ(pick_interception_dll_path(cfg, folder_), built_in);
  std::ofstream{folder_ / "own.dll"};
  EXPECT_EQ(pick_interception_dll_path(cfg, folder_), folder_ / "own.dll");
}

class RefusedStrokesTest : public SenderBringUpTest {
 protected:
  RefusedStrokesTest() : cfg_(settings("")) {
    sender_ = init_driver_sender_with_fallback(cfg_, folder_).sender;
    fake_driver().strokes.clear();
  }
  static void refuse(int code) {
    fake_driver().accepts = [=](const DriverStroke& stroke) { return stroke.code != code; };
  }
  ConfigManager cfg_;
  std::shared_ptr<InputSender> sender_;
};

TEST_F(RefusedStrokesTest, ARefusedPressEndsTheTap) {
  refuse(62);
  EXPECT_EQ(sender_->tap_scancode(62, 10s), SendResult::Refused);
  EXPECT_THAT(fake_driver().strokes, ElementsAre(DriverStroke{1, 62, 0}));
}

TEST_F(RefusedStrokesTest, PastesTheOtherWayAndLetsGoOfTheModifier) {
  refuse(82);
  const testing_support::CapturedLog log;
  EXPECT_EQ(sender_->paste_and_enter({.prepare_chat = false, .paste_settle = 0ms}), SendResult::Ok);
  EXPECT_THAT(fake_driver().strokes,
              ElementsAre(DriverStroke{1, 42, 0}, DriverStroke{1, 82, 2}, DriverStroke{1, 42, 1},
                          DriverStroke{1, 29, 0}, DriverStroke{1, 47, 0}, DriverStroke{1, 47, 1},
                          DriverStroke{1, 29, 1}, DriverStroke{1, 28, 0}, DriverStroke{1, 28, 1}));
  EXPECT_THAT(log.messages(), ElementsAre("Interception Shift+Insert 失敗，改用 Ctrl+V fallback"));
}

TEST_F(RefusedStrokesTest, AClosedSenderReachesNoLibrary) {
  sender_->hold_scancode(29);
  sender_->close();
  EXPECT_EQ(fake_driver().strokes.back(), (DriverStroke{1, 29, 1}));
  EXPECT_EQ(fake_driver().open_contexts, 0);
  const auto before = fake_driver().strokes.size();
  EXPECT_EQ(sender_->tap_scancode(28), SendResult::Refused);
  sender_->close();
  EXPECT_EQ(fake_driver().strokes.size(), before);
}

}  // namespace
}  // namespace corvane
