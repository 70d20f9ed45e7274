#include <gmock/gmock.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;

struct Outcome {
  int status;
  std::string output;
};

// A folder as players get it, with a shell script in the place of the program.
class PortableLauncherTest : public testing::Test {
 protected:
  PortableLauncherTest() {
    fs::create_directory(runtime);
    fs::copy_file(LAUNCHER, folder.path() / "launcher");
    fs::copy_file(UNINSTALL_LAUNCHER, folder.path() / "uninstall_launcher");
  }

  void write_program(const std::string& name, const std::string& text) const {
    fs::permissions(folder.write("runtime/" + name, text), fs::perms::owner_all);
  }

  // Returns when the launcher has ended and nobody holds its output any more.
  static Outcome run(const std::string& command) {
    FILE* pipe = popen(command.c_str(), "r");
    std::string output;
    for (int c = 0; (c = std::fgetc(pipe)) != EOF;) output += static_cast<char>(c);
    const int status = pclose(pipe);
    return {WIFEXITED(status) ? WEXITSTATUS(status) : -1, output};
  }
  Outcome run_without_desktop(const std::string& launcher, const std::string& environment = "") const {
    return run("env -u DISPLAY " + environment + " '" + (folder.path() / launcher).string() + "'");
  }

  bool appears(const std::string& name) const {
    for (int i = 0; i < 2000 && !fs::exists(runtime / name); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return fs::exists(runtime / name);
  }

  const testing_support::TempFolder folder;
  const fs::path runtime = folder.path() / "runtime";
};

// Waits, but not for ever, until the test lets it end.
constexpr const char* KEEPS_RUNNING = "for i in $(seq 1000); do [ -e go ] && break; sleep 0.02; done\n";

TEST_F(PortableLauncherTest, LeavesTheProgramRunningOnItsOwn) {
  write_program("tarnwick_runtime",
                std::string("#!/bin/bash\n"
                            "{ pwd; echo $# \"$ODD\"; echo $TARNWICK_SUPPRESS_BOOTSTRAP_DIAG\n"
                            "  echo $_BUILD_TARGET_ARCH; } >seen\n"
                            "ls -l /proc/$$/fd | grep -c /dev/null >streams\n"
                            "ls /proc/$$/fd | grep -vc '^\\(0\\|1\\|2\\|255\\)$' >others\n") +
                    KEEPS_RUNNING + "echo >done\n");
  folder.write("runtime/build_target_arch.txt", "arch = ARM64\n");
  fs::create_symlink(folder.path() / "launcher", runtime / "link");

  const Outcome outcome = run("exec 7</dev/zero; env -u DISPLAY _BUILD_TARGET_ARCH=x86 ODD='a=b  c' '" +
                              (runtime / "link").string() + "' ignored");
  EXPECT_EQ(outcome.status, 0) << outcome.output;
  EXPECT_EQ(outcome.output, "");
  folder.write("runtime/go", "");
  ASSERT_TRUE(appears("done"));
  EXPECT_EQ(folder.read("runtime/seen"), fs::canonical(runtime).string() + "\n0 a=b  c\n1\narm64\n");
  EXPECT_EQ(folder.read("runtime/streams"), "3\n");
  EXPECT_EQ(folder.read("runtime/others"), "0\n");
}

TEST_F(PortableLauncherTest, TellsWhyTheProgramDoesNotRun) {
  const std::string program = (fs::canonical(runtime) / "tarnwick_runtime").string();
  const std::string missing =
      "Corvane: 找不到 runtime 程式：" + program + "\n請確認已完整解壓縮整個Corvane資料夾。\n";
  const auto ended = [&](const std::string& code) {
    return "Corvane: runtime 程式啟動後立即結束（code=" + code + "）：" + program +
           "\n請直接測試 runtime 內的程式是否可啟動。\n";
  };
  const struct {
    const char* program;
    int status;
    std::string output;
  } cases[] = {
      {nullptr, 1, missing},
      {"no program", 1, "Corvane: 無法啟動 runtime 程式："},
      {"#!/bin/sh\nexit 3\n", 3, ended("3")},
      {"#!/bin/sh\n", 1, ended("0")},
      {"#!/bin/sh\nkill -KILL $$\n", 137, ended("137")},
  };
  for (const auto& c : cases) {
    if (c.program) write_program("tarnwick_runtime", c.program);
    const Outcome outcome = run_without_desktop("launcher");
    EXPECT_EQ(outcome.status, c.status) << outcome.output;
    EXPECT_THAT(outcome.output, testing::StartsWith(c.output));
  }
  fs::remove(program);
  fs::create_directory(program);
  EXPECT_EQ(run_without_desktop("launcher").output, missing);
}

TEST_F(PortableLauncherTest, StartsTheUninstallerWithAnEnvironmentOfItsOwn) {
  EXPECT_THAT(run_without_desktop("uninstall_launcher").output,
              testing::AllOf(testing::StartsWith("移除Corvane: 找不到"), HasSubstr("runtime/uninstall\n")));
  write_program("uninstall", std::string("#!/bin/sh\necho \"$TARNWICK_SUPPRESS_BOOTSTRAP_DIAG\" >seen\n"
                                         "echo \"$_BUILD_TARGET_ARCH\" >>seen\n") +
                                 KEEPS_RUNNING + "echo >done\n");
  EXPECT_EQ(run_without_desktop("uninstall_launcher", "_BUILD_TARGET_ARCH=x86").status, 0);
  folder.write("runtime/go", "");
  ASSERT_TRUE(appears("done"));
  EXPECT_EQ(folder.read("runtime/seen"), "\nx86\n");
}

TEST_F(PortableLauncherTest, ShowsABoxOnADesktop) {
  const Outcome outcome =
      run("'" + (folder.path() / "uninstall_launcher").string() +
          "' & box=$(timeout 60 xdotool search --sync --onlyvisible --name '^移除Corvane$')\n"
          "xdotool windowactivate --sync $box key Return; wait $!");
  EXPECT_EQ(outcome.status, 1);
  EXPECT_EQ(outcome.output, "");
}

}  // namespace
}  // namespace corvane
