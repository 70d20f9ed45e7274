#include "features/chat/auto_type_run.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace corvane {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using Seconds = AutoTypePacing::Seconds;

TEST(AutoTypePacing, VariesEachWaitAroundTheInterval) {
  AutoTypePacing pacing(std::mt19937(1));
  int beyond_the_light_spread = 0;
  constexpr int LINES = 10'000;
  for (int i = 0; i < LINES; ++i) {
    const double wait = pacing.after_line(Seconds(10)).count();
    ASSERT_GE(wait, 8.0);
    ASSERT_LE(wait, 12.0);
    if (wait < 8.8 || wait > 11.2) ++beyond_the_light_spread;
  }
  // One in five is spread wider, and two in five of those fall outside the light spread.
  EXPECT_NEAR(beyond_the_light_spread, 0.08 * LINES, 0.02 * LINES);
  for (int i = 0; i < 100; ++i) ASSERT_GE(pacing.after_line(Seconds(0.2)).count(), 0.2);
}

TEST(AutoTypePacing, BacksOffLongerWithEachFailureUpToEightSeconds) {
  const std::pair<int, double> cases[] = {{1, 0.8}, {2, 1.6}, {4, 6.4}, {5, 8.0}, {5000, 8.0}};
  for (const auto& [failures, wait] : cases) {
    EXPECT_DOUBLE_EQ(AutoTypePacing::after_failure(failures).count(), wait) << failures;
  }
}

// A run on a clock of its own, which stops it at a time.
class AutoTypeRunTest : public testing::Test {
 protected:
  void run(std::vector<std::string> messages, Seconds end) {
    repeat_messages({std::move(messages), Seconds(8)}, AutoTypePacing(std::mt19937(7)),
                    {.say =
                         [this](const std::string& message) {
                           const std::string trouble = trouble_with(message);
                           if (trouble.empty()) said.push_back(message);
                           return trouble;
                         },
                     .show_status = [this](const Status& status) { statuses.push_back(status.text); },
                     .wait =
                         [this, end](Seconds time) {
                           now += time;
                           waits.push_back(time.count());
                           return now < end;
                         }});
  }

  std::function<std::string(const std::string&)> trouble_with = [](const std::string&) { return ""; };
  std::vector<std::string> said;
  std::vector<std::string> statuses;
  std::vector<double> waits;
  Seconds now{0};
};

TEST_F(AutoTypeRunTest, SaysTheLinesInTurnAndRestsNowAndThen) {
  run({"甲", "乙", "丙"}, std::chrono::hours(10));
  for (std::size_t i = 0; i < said.size(); ++i) {
    ASSERT_EQ(said[i], (std::array{"甲", "乙", "丙"}[i % 3])) << i;
  }
  int since_rest = 0;
  std::size_t rests = 0;
  for (const double wait : waits) {
    if (wait < 20) {
      ASSERT_GE(wait, 6.4);
      ASSERT_LE(wait, 9.6);
      ++since_rest;
      continue;
    }
    ASSERT_LE(wait, 45);
    ASSERT_GE(since_rest, 8);
    ASSERT_LE(since_rest, 14);
    since_rest = 0;
    ASSERT_EQ(statuses.at(2 * rests), "防偵測休息中：" + std::to_string(static_cast<int>(wait)) + "s");
    if (rests++ > 0) {
      ASSERT_EQ(statuses.at(2 * rests - 3), "自動說話中：3 句，基準 8.00s");
    }
  }
  EXPECT_GT(rests, 100U);
}

TEST_F(AutoTypeRunTest, AFailedLineIsLeftOutAndTheRunGoesOn) {
  int calls = 0;
  trouble_with = [&](const std::string&) { return ++calls <= 6 ? "找不到遊戲視窗" : ""; };
  run({"甲", "乙", "丙", "丁"}, Seconds(35));
  EXPECT_THAT(said, ElementsAre("丙"));
  EXPECT_THAT(std::vector(waits.begin(), waits.begin() + 6),
              ElementsAre(DoubleNear(0.8, 1e-9), DoubleNear(1.6, 1e-9), DoubleNear(3.2, 1e-9),
                          DoubleNear(6.4, 1e-9), 8.0, 8.0));
  EXPECT_EQ(statuses.front(), "找不到遊戲視窗");
  EXPECT_EQ(statuses.back(), "自動說話中：4 句，基準 8.00s");
}

}  // namespace
}  // namespace corvane
