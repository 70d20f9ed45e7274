// The whole road of a first start on a real display, with the driver's own installer.
#include <gmock/gmock.h>
#include <stdlib.h>

#include "input/scan_codes.h"
#include "platform/input_calls.h"
#include "readiness/driver_installation.h"
#include "readiness/input_readiness.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;

class FirstStartTest : public testing::Test {
 protected:
  FirstStartTest() {
    setenv("XDG_DATA_HOME", (folder.path() / "user data").c_str(), 1);
    fs::create_directory_symlink(TOOLS_FOLDER, folder.path() / "tools");
    folder.write("tarnwick.yaml", "input: {injection_mode: driver}\n");
  }

  // One run of the program; answers with its status.
  ReadinessStatus start() {
    notices.clear();
    ConfigManager settings(folder.path() / "tarnwick.yaml");
    InputReadiness readiness(settings, folder.path(), this_machine(settings, folder.path()));
    readiness.start([this](const Notice& notice) {
      notices.push_back(notice.title);
      return true;
    });
    if (const auto sender = readiness.sender()) {
      EXPECT_EQ(sender->backend_label(), "Interception");
      EXPECT_EQ(sender->hold_scancode(SCAN_F4), SendResult::Ok);
      EXPECT_TRUE(platform::GetAsyncKeyState(VK_F4) & 0x8000);
      sender->release_scancode(SCAN_F4);
    }
    return readiness.status();
  }

  static constexpr int VK_F4 = platform::VK_F1 + 3;
  testing_support::TempFolder folder;
  std::vector<std::string> notices;
};

TEST_F(FirstStartTest, InstallsTheDriverAndTheNextStartTypesThroughIt) {
  start();
  EXPECT_THAT(notices, ElementsAre("架構偵測診斷", "高相容輸入模式安裝引導", "請重新開機"));
  EXPECT_EQ(folder.read("data/tarnwick_bootstrap.done"), "ok\n");

  const ReadinessStatus next = start();
  EXPECT_TRUE(next.ready) << next.text;
  EXPECT_EQ(next.text, "環境檢查完成：可送出");
  EXPECT_THAT(notices, IsEmpty());
}

TEST_F(FirstStartTest, LetsGoOfWhatAKilledRunLeftDown) {
  platform::WinInput escape{};
  escape.type = platform::INPUT_KEYBOARD;
  escape.u.ki.wVk = platform::VK_ESCAPE;
  ASSERT_TRUE(platform::SendInput(escape));
  ASSERT_TRUE(platform::mouse_event(platform::MOUSEEVENTF_LEFTDOWN));
  start();
  EXPECT_EQ(platform::GetAsyncKeyState(platform::VK_ESCAPE), 0);
  EXPECT_EQ(platform::GetAsyncKeyState(platform::VK_LBUTTON), 0);
}

TEST_F(FirstStartTest, AnOddlyNamedInstallerGetsItsArgumentsUnchanged) {
  const std::string odd = "it's \"$(touch harm)\" `id` ;&|";
  fs::create_directory(folder.path() / odd);
  const fs::path installer = folder.write(odd + "/" + odd, "#!/bin/sh\nprintf '%s\\n' \"$@\" >arguments\n");
  fs::permissions(installer, fs::perms::owner_all);
  EXPECT_EQ(run_installer(installer, {odd, "/install"}, {}), InstallerRun::Succeeded);
  EXPECT_EQ(folder.read(odd + "/arguments"), odd + "\n/install\n");

  folder.write(odd + "/" + odd, "#!/bin/sh\nexit 3\n");
  EXPECT_EQ(run_installer(installer, {}, {}), InstallerRun::Failed);
  EXPECT_EQ(run_installer(folder.path() / "missing", {}, {}), InstallerRun::Failed);
}

}  // namespace
}  // namespace corvane
