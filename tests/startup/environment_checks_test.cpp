#include "startup/environment_checks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/support/captured_log.h"

namespace corvane {
namespace {

TEST(EnvironmentChecks, ADesktopThatTakesInputCountsAsAdministrator) {
  const testing_support::CapturedLog log;
  check_environment();
  EXPECT_THAT(log.messages(), testing::ElementsAre("環境檢查：管理員權限=True",
                                                   testing::MatchesRegex("環境檢查：輸入法 .+")));
}

TEST(EnvironmentChecks, WarnsOfAnEnvironmentThatTheProgramIsNotIn) {
  struct Case {
    const char* environment;
    bool warns;
  };
  const Case cases[] = {
      {"", false},  {" \n", false},    {"/opt/env", false},     {" /opt/x/../ENV/ ", false},
      {"/", false}, {"/opt/en", true}, {"/opt/env/bin2", true}, {"/other", true},
  };
  for (const auto& [environment, warns] : cases) {
    EXPECT_EQ(detect_runtime_env_mismatch("/opt/env/bin/program", environment).has_value(), warns)
        << environment;
  }
  EXPECT_EQ(detect_runtime_env_mismatch("/opt/Program", " /Env/ "),
            "偵測到 VIRTUAL_ENV=/Env/，但目前 executable=/opt/Program，可能不是同一個環境");
}

}  // namespace
}  // namespace corvane
