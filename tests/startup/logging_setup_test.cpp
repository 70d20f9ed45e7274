#include "startup/logging_setup.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "log/logger.h"
#include "settings/log_level.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::HasSubstr;
using testing::Not;

class LoggingSetupTest : public testing::Test {
 protected:
  ~LoggingSetupTest() override { logging::detach_all(); }
  testing_support::TempFolder folder_;
};

TEST_F(LoggingSetupTest, AppendsLinesOfTheKnownShapeToTheDefaultFile) {
  const auto file = folder_.path() / "logs/tarnwick.log";
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file) << "earlier run\n";

  EXPECT_EQ(setup_logging(folder_.path(), {}), file);
  logging::root.debug("not for the log");
  logging::Logger("tarnwick.src.config_manager").error("{} 失敗", 1);
  try {
    throw std::runtime_error("why");
  } catch (...) {
    logging::root.exception("broken");
  }
  const std::string stamp = "[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9]{2}:[0-9]{2}:[0-9]{2},[0-9]{3} ";
  EXPECT_THAT(folder_.read("logs/tarnwick.log"),
              testing::MatchesRegex("earlier run\n" + stamp +
                                    "\\[INFO\\] root: 記憶地點工具 Log 檔位置: " + file.string() + "\n" +
                                    stamp + "\\[ERROR\\] tarnwick.src.config_manager: 1 失敗\n" + stamp +
                                    "\\[ERROR\\] root: broken\nwhy\n"));
}

TEST_F(LoggingSetupTest, FileAndConsoleHaveLevelsOfTheirOwnAndASecondSetupReplacesTheFirst) {
  testing::internal::CaptureStderr();
  setup_logging(folder_.path(), {{"debug_file", "first.log"}});
  setup_logging(folder_.path(), {{"debug_file", (folder_.path() / "second.log").string()},
                                 {"debug_level", "debug"},
                                 {"console_level", "warn"}});
  logging::root.debug("detail");
  logging::root.warning("trouble");
  const std::string console = testing::internal::GetCapturedStderr();
  EXPECT_THAT(folder_.read("first.log"), Not(HasSubstr("trouble")));
  EXPECT_THAT(folder_.read("second.log"), HasSubstr("detail"));
  EXPECT_THAT(console, Not(HasSubstr("detail")));
  EXPECT_EQ(console.find("trouble"), console.rfind("trouble"));
}

TEST_F(LoggingSetupTest, AFileThatCannotBeOpenedLeavesTheConsoleAndOneWarning) {
  std::ofstream(folder_.path() / "taken") << "a file, no folder";
  for (const char* debug_file : {"taken/tarnwick.log", ""}) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(setup_logging(folder_.path(), {{"debug_file", debug_file}}));
    logging::root.info("goes on");
    const std::string console = testing::internal::GetCapturedStderr();
    EXPECT_THAT(console, HasSubstr("[WARNING] root: 無法開啟 Log 檔 " + folder_.path().string()));
    EXPECT_THAT(console, HasSubstr("goes on"));
  }
}

TEST_F(LoggingSetupTest, TroubleBeforeTheSetupIsStillSeen) {
  testing::internal::CaptureStderr();
  logging::root.info("detail");
  logging::root.error("trouble");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "trouble\n");
}

TEST(ParseLogLevel, TakesNumbersAndNamesInAnyCase) {
  const std::pair<ConfigValue, int> cases[] = {
      {"warning", 30}, {"Warn", 30}, {"FATAL", 50}, {"notset", 0}, {15, 15},  {-1, -1},
      {" INFO", 7},    {"10", 7},    {"INF", 7},    {2.5, 7},      {true, 7}, {ConfigValue(), 7},
  };
  for (const auto& [level, expected] : cases) EXPECT_EQ(parse_log_level(level, 7), expected);
}

}  // namespace
}  // namespace corvane
