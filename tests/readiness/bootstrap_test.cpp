#include "readiness/bootstrap.h"

#include <gmock/gmock.h>
#include <stdlib.h>

#include "readiness/driver_installation.h"
#include "tests/readiness/fake_machine.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* REPORT = "架構偵測診斷";
constexpr const char* GUIDE = "高相容輸入模式安裝引導";
constexpr const char* RESTART = "請重新開機";

struct Start {
  testing_support::TempFolder folder;
  FakeMachine fake;
  std::vector<std::string> notices;
  std::string refuse;  // the program closes while this notice is open

  Start() { fake.diagnostics = missing_driver(); }

  ShowNotice show() {
    return [this](const Notice& notice) {
      notices.push_back(notice.title);
      return notice.title != refuse;
    };
  }
  BootstrapResult run(const std::string& yaml = "{}") {
    ConfigManager settings(folder.write("tarnwick.yaml", yaml));
    return bootstrap_dependencies(settings, folder.path(), fake.machine(), show(), {});
  }
  bool marked() const { return std::filesystem::exists(folder.path() / "data/tarnwick_bootstrap.done"); }
};

TEST(Bootstrap, InstallsAMissingDriverAndAsksForARestart) {
  Start start;
  start.fake.installer = [] { return InstallerRun::Succeeded; };
  const auto result = start.run();
  EXPECT_FALSE(result.ready);
  EXPECT_EQ(result.status, "環境未就緒：高相容輸入模式可能需重開機後才可用");
  EXPECT_THAT(start.notices, ElementsAre(REPORT, GUIDE, RESTART));
  EXPECT_TRUE(start.marked());
}

TEST(Bootstrap, AFailedInstallationLeavesNoMarkUnlessTheDriverWorksNow) {
  Start start;
  EXPECT_EQ(start.run().status, "環境未就緒：高相容輸入模式安裝程式執行失敗");
  EXPECT_THAT(start.notices, ElementsAre(REPORT, GUIDE, "安裝失敗"));
  EXPECT_FALSE(start.marked());

  start.notices.clear();
  start.fake.installer = [&] {
    start.fake.diagnostics = working_driver();
    return InstallerRun::Failed;
  };
  EXPECT_TRUE(start.run().ready);
  EXPECT_THAT(start.notices, ElementsAre(REPORT, GUIDE, "安裝結果確認"));
  EXPECT_TRUE(start.marked());
}

TEST(Bootstrap, TheSettingsDecideWhetherItInstalls) {
  struct Case {
    const char* yaml;
    bool marked;
    int installer_runs;
  };
  const Case cases[] = {
      {"bootstrap: {auto_install_on_first_run: false}", false, 0},
      {"bootstrap: {auto_repair_interception: false}", false, 1},
      {"bootstrap: {auto_repair_interception: false}", true, 0},
      {"bootstrap: {auto_install_on_first_run: 0, auto_repair_interception: true}", true, 0},
      {"{}", true, 1},
  };
  for (const auto& [yaml, marked, installer_runs] : cases) {
    SCOPED_TRACE(yaml);
    Start start;
    if (marked) write_bootstrap_marker(start.folder.path() / "data/tarnwick_bootstrap.done");
    start.run(yaml);
    EXPECT_EQ(start.fake.installer_runs, installer_runs);
  }
}

TEST(Bootstrap, NothingIsInstalledOnceTheProgramCloses) {
  Start start;
  start.refuse = GUIDE;
  EXPECT_FALSE(start.run().ready);
  EXPECT_EQ(start.fake.installer_runs, 0);
}

TEST(Bootstrap, OnlyAMissingDriverIsInstalled) {
  Start start;
  start.fake.diagnostics.effective_backend = InputBackend::SendInput;
  EXPECT_EQ(start.run().status, "環境未就緒：SendInput 初始化失敗");
  start.fake.diagnostics = working_driver();
  EXPECT_TRUE(start.run().ready);
  EXPECT_THAT(start.notices, IsEmpty());

  // The driver is fine, the devices are not: the bring-up may find others.
  start.fake.diagnostics.interception_send_ok = start.fake.diagnostics.ready = false;
  start.run();
  EXPECT_EQ(start.fake.senders_made, 1);
  EXPECT_EQ(start.fake.senders_open, 0);
  start.fake.sender_error = "環境未就緒：Interception 送出測試失敗（請重新偵測裝置ID）";
  EXPECT_EQ(start.run().status, start.fake.sender_error);
  EXPECT_EQ(start.fake.installer_runs, 0);
}

TEST(Bootstrap, InstallsNothingOnADesktopWithoutSimulatedInput) {
  Start start;
  start.fake.diagnostics.has_input_rights = false;
  const std::string status = "環境未就緒：這個桌面不接受模擬輸入（沒有 XTEST 擴充功能）";
  EXPECT_EQ(start.run().status, status);
  const ConfigManager settings(start.folder.path() / "tarnwick.yaml");
  EXPECT_EQ(
      install_interception_driver_once(settings, start.folder.path(), start.fake.machine(), start.show(), {})
          .status,
      danger(status));
  EXPECT_THAT(start.notices, ElementsAre("無法送出輸入", "無法送出輸入"));
  EXPECT_EQ(start.fake.installer_runs, 0);
}

TEST(Bootstrap, TheLauncherHasToldTheProcessor) {
  ASSERT_EQ(setenv("TARNWICK_SUPPRESS_BOOTSTRAP_DIAG", " Yes ", 1), 0);
  Start start;
  start.run();
  EXPECT_THAT(start.notices, ElementsAre(GUIDE, "安裝失敗"));
  unsetenv("TARNWICK_SUPPRESS_BOOTSTRAP_DIAG");
}

TEST(ManualInstallation, SaysWhatBecameOfIt) {
  struct Case {
    InstallerRun run;
    bool works_then;
    bool ok;
    Status status;
    std::vector<std::string> notices;
  };
  const Case cases[] = {
      {InstallerRun::Succeeded,
       false,
       true,
       success("高相容輸入模式安裝程序已完成（請重新開機後再診斷）"),
       {GUIDE, RESTART}},
      {InstallerRun::Failed,
       true,
       true,
       info("高相容輸入模式安裝程式回傳非 0，但環境已就緒"),
       {GUIDE, "安裝結果確認"}},
      {InstallerRun::Failed,
       false,
       false,
       danger("環境未就緒：高相容輸入模式安裝程式執行失敗"),
       {GUIDE, "安裝失敗"}},
  };
  for (const Case& one : cases) {
    Start start;
    start.fake.installer = [&] {
      if (one.works_then) start.fake.diagnostics = working_driver();
      return one.run;
    };
    const ConfigManager settings(start.folder.write("tarnwick.yaml", "{}"));
    const auto result = install_interception_driver_once(settings, start.folder.path(), start.fake.machine(),
                                                         start.show(), {});
    EXPECT_EQ(result.ok, one.ok);
    EXPECT_EQ(result.status, one.status);
    EXPECT_EQ(start.notices, one.notices);
    EXPECT_FALSE(start.marked());
  }
}

TEST(ManualInstallation, IsSkippedWhereTheDriverIsNotUsed) {
  Start start;
  start.fake.diagnostics.effective_backend = InputBackend::Vhf;
  const ConfigManager settings(start.folder.write("tarnwick.yaml", "{}"));
  const auto result =
      install_interception_driver_once(settings, start.folder.path(), start.fake.machine(), start.show(), {});
  EXPECT_EQ(result.status, info("目前使用 ARM64 相容輸入模式，無需安裝高相容輸入模式"));
  EXPECT_THAT(start.notices, ElementsAre("安裝略過"));
  EXPECT_EQ(start.fake.installer_runs, 0);
}

TEST(InstallerCommand, ReadsWhatPlayersWrite) {
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {"{}", {"/install"}},
      {"bootstrap: {interception_installer_args: [' ', null]}", {"/install"}},
      {"bootstrap: {interception_installer_args: ''}", {"/install"}},
      {"bootstrap: {interception_installer_args: /install --quiet}", {"/install --quiet"}},
      {"bootstrap: {interception_installer_args: [' /x ', 7]}", {"/x", "7"}},
  };
  for (const auto& [yaml, args] : cases) {
    testing_support::TempFolder folder;
    EXPECT_EQ(installer_command(ConfigManager(folder.write("tarnwick.yaml", yaml)), folder.path()).args, args)
        << yaml;
  }
}

}  // namespace
}  // namespace corvane
