#include "platform/process.h"

#include <gmock/gmock.h>
#include <signal.h>

#include <fstream>
#include <system_error>
#include <thread>

#include "tests/support/temp_folder.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;
namespace fs = std::filesystem;

class ProcessTest : public testing::Test {
 protected:
  std::string script(const std::string& name, const std::string& text) {
    const fs::path path = temporary.write(name, "#!/bin/sh\n" + text);
    fs::permissions(path, fs::perms::owner_all);
    return path;
  }
  std::string content(const std::string& name) { return temporary.read(name); }

  const testing_support::TempFolder temporary;
  const fs::path folder = temporary.path();
};

TEST_F(ProcessTest, ArgumentsArriveAsTheyAre) {
  const std::string odd = "it's a \"$(touch harm)\" `id` ;&|";
  fs::create_directory(folder / odd);
  const std::string program =
      script(odd + "/" + odd, "printf '%s\\n' \"$@\" >arguments; pwd >>arguments; exit 7\n");
  const Process process({program, odd, "", "*"}, folder);
  EXPECT_EQ(process.wait(10s), 7);
  EXPECT_EQ(content("arguments"), odd + "\n\n*\n" + folder.string() + "\n");
  EXPECT_FALSE(fs::exists(folder / "harm"));
}

TEST_F(ProcessTest, WhatCannotStartIsAnError) {
  EXPECT_THROW(Process({"/no/such/program"}), std::system_error);
  EXPECT_THROW(Process({"true"}, "/no/such/folder"), std::system_error);
}

TEST_F(ProcessTest, AWaitEndsWithItsTimeOrAStopAndTheProcessGoesOn) {
  Process process({script("slow", "until [ -e go ]; do sleep 0.02; done; touch done\n")}, folder);
  EXPECT_EQ(process.wait(10ms), std::nullopt);
  std::stop_source stop;
  std::jthread stopper([&] { stop.request_stop(); });
  EXPECT_EQ(process.wait(1min, stop.get_token()), std::nullopt);
  std::ofstream(folder / "go").close();
  EXPECT_EQ(process.wait(10s), 0);
  EXPECT_TRUE(fs::exists(folder / "done"));
}

TEST_F(ProcessTest, TerminatingEndsItsChildrenToo) {
  Process process({script("parent", "sleep 60 & echo $! >child; mv child pid; wait\n")}, folder);
  for (int i = 0; i < 500 && !fs::exists(folder / "pid"); ++i) std::this_thread::sleep_for(10ms);
  const int child = std::stoi(content("pid"));
  process.terminate();
  EXPECT_EQ(process.wait(10s), 128 + SIGKILL);
  bool gone = false;
  for (int i = 0; i < 500 && !gone; ++i) {
    // A killed process that nobody has collected yet still has its number.
    std::ifstream stat("/proc/" + std::to_string(child) + "/stat");
    std::string number, name, state;
    gone = !(stat >> number >> name >> state) || state == "Z";
    if (!gone) std::this_thread::sleep_for(10ms);
  }
  EXPECT_TRUE(gone);
}

}  // namespace
}  // namespace corvane::platform
