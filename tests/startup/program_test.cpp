#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing_support::TempFolder;

// The program in a portable folder of its own.
class Program {
 public:
  Program() { std::filesystem::copy_file(PROGRAM, folder_.path() / "tarnwick_runtime"); }

  const TempFolder& folder() const { return folder_; }

  // Runs it until it ends, or asks it to end after some seconds; answers with its exit status.
  int run(const std::string& environment = "", const std::string& streams = "") {
    // In the foreground it asks once; otherwise a second signal can meet a program that has ended its work.
    const std::string command = "env " + environment + " timeout --foreground --preserve-status -s TERM 8 '" +
                                (folder_.path() / "tarnwick_runtime").string() + "' --ui=web 2>'" +
                                (folder_.path() / "errors").string() + "' " + streams;
    const int status = std::system(command.c_str());
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }
  std::string errors() const { return folder_.read("errors"); }

 private:
  TempFolder folder_;
};

constexpr const char* NO_DESKTOP = "-u DISPLAY -u WAYLAND_DISPLAY";

TEST(Program, SaysWhyItDoesNotStart) {
  const struct {
    const char* settings;  // null: no file
    const char* environment;
    const char* message;
  } cases[] = {
      {nullptr, NO_DESKTOP, "找不到記憶地點設定檔: "},
      {"- a list\n", NO_DESKTOP, "設定檔根節點必須是 mapping/dict"},
      {"input: {mode: [\n", NO_DESKTOP, "tarnwick.yaml"},
      {"input: {injection_mode: sendinput}\n", NO_DESKTOP, ""},
      {"input: {injection_mode: sendinput}\n", "DISPLAY=:987", ""},
  };
  for (const auto& c : cases) {
    Program program;
    if (c.settings) program.folder().write("tarnwick.yaml", c.settings);
    EXPECT_EQ(program.run(c.environment), 1) << c.message;
    EXPECT_NE(program.errors(), "");
    EXPECT_NE(program.errors().find(c.message), std::string::npos) << program.errors();
    EXPECT_EQ(program.errors().find("AddressSanitizer"), std::string::npos) << program.errors();
  }
}

TEST(Program, ShowsThePlayerWhyItDoesNotStart) {
  Program program;
  program.folder().write("tarnwick.yaml", "input: {mode: [\n");
  // Ends with 1 only when the box was there and has been closed; else the time runs out.
  std::thread player([] {
    EXPECT_EQ(
        std::system("timeout 8 xdotool search --sync --onlyvisible --name '^Corvane$' windowfocus --sync && "
                    "xdotool key Return"),
        0);
  });
  EXPECT_EQ(program.run(), 1) << program.errors();
  player.join();
}

TEST(Program, TakesOverAnOlderVersionsSettingsAndEndsCleanlyWhenAsked) {
  Program program;
  program.folder().write("remember_location.yaml",
                         "input: {injection_mode: sendinput, remember_text_key_delay_ms: fast}\n"
                         "one_click_memory: {step_delay_ms: slow}\n");
  EXPECT_EQ(program.run(), 0) << program.errors();
  EXPECT_NE(program.folder().read("tarnwick.yaml").find("injection_mode: sendinput"), std::string::npos);

  std::ifstream log(program.folder().path() / "logs/tarnwick.log");
  for (const char* expected : {"記憶地點工具 Log 檔位置: ", "啟動版本: v0.2.79", "啟動入口: file="}) {
    std::string line;
    std::getline(log, line);
    EXPECT_NE(line.find(expected), std::string::npos) << line;
  }
  const std::string whole = program.folder().read("logs/tarnwick.log");
  EXPECT_NE(whole.find("UI mode requested=tk effective=tk reason=script-force-tk"), std::string::npos);
  EXPECT_EQ(whole.find("[ERROR]"), std::string::npos) << whole;
  for (const char* key : {"input.remember_text_key_delay_ms", "one_click_memory.step_delay_ms"}) {
    EXPECT_NE(whole.find(key), std::string::npos) << whole;
    EXPECT_EQ(whole.find(key), whole.rfind(key)) << whole;  // one warning each
  }
}

TEST(Program, StartsWhereNothingCanBeWritten) {
  Program program;
  program.folder().write("tarnwick.yaml", "input: {injection_mode: sendinput}\n");
  // Also for root, who may write into every folder.
  program.folder().write("assets", "no folder");
  program.folder().write("logs", "no folder");
  EXPECT_EQ(program.run(), 0) << program.errors();
}

TEST(Program, ASecondStartBringsTheRunningWindowToTheFront) {
  Program program;
  program.folder().write("tarnwick.yaml", "input: {injection_mode: sendinput}\n");
  std::thread first([&] { EXPECT_EQ(program.run(), 0); });
  const auto shell = [](const std::string& command) { return std::system(command.c_str()); };
  EXPECT_EQ(shell("panel=$(timeout 6 xdotool search --sync --onlyvisible --name '^Corvane｜') && "
                  "xdotool windowminimize --sync $panel"),
            0);
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(shell("timeout 6 '" + (program.folder().path() / "tarnwick_runtime").string() + "'"), 0);
  // The launcher takes a program that ends at once for one that doesn't start.
  EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
  EXPECT_EQ(shell("xdotool getactivewindow getwindowname | grep '^Corvane｜'"), 0);
  EXPECT_EQ(shell("[ $(xdotool search --name '^Corvane｜' | wc -l) = 1 ]"), 0);
  first.join();
}

TEST(Program, WorksWithoutStandardStreams) {
  Program program;
  program.folder().write("tarnwick.yaml", "input: {injection_mode: sendinput}\n");
  EXPECT_EQ(program.run("", "<&- >&- 2>&-"), 0);
  EXPECT_NE(program.folder().read("logs/tarnwick.log").find("UI mode requested"), std::string::npos);
}

}  // namespace
}  // namespace corvane
