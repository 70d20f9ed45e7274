#include <gmock/gmock.h>

#include <cmath>

#include "features/clicks/click_timing.h"
#include "features/clicks/pause_rules.h"
#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using std::chrono::milliseconds;
using testing::ElementsAre;
using testing::HasSubstr;

class ClickTimingTest : public testing::Test {
 protected:
  ConfigManager settings(const char* text) { return ConfigManager(folder_.write("tarnwick.yaml", text)); }
  testing_support::TempFolder folder_;
};

TEST_F(ClickTimingTest, TimingHasDefaultsAndBounds) {
  const ConfigManager none = settings("{}");
  EXPECT_EQ(read_auto_click_timing(none).hold, milliseconds(40));
  EXPECT_EQ(read_auto_click_pause_sec(none, 60.0), (RealRange{5.0, 5.0}));

  const ConfigManager config = settings(
      "left_auto_click: {interval_sec: 0, move_settle_ms: -3, random_delay_min_sec: 2, random_delay_max_sec: "
      "1}\n"
      "text_click: {click_hold_ms: 55}\n");
  const AutoClickTiming click = read_auto_click_timing(config);
  EXPECT_EQ(click.interval_sec, 0.01);
  EXPECT_EQ(click.move_settle, milliseconds(0));
  EXPECT_EQ(click.hold, milliseconds(55));
  EXPECT_EQ(read_auto_click_pause_sec(config, 0.2), (RealRange{1.0, 2.0}));
}

TEST_F(ClickTimingTest, ANumberThatCannotBeReadGivesTheDefaultAndOneWarningWithItsKey) {
  const testing_support::CapturedLog log;
  const ConfigManager config = settings("left_auto_click: {interval_sec: fast}\n");
  EXPECT_EQ(read_auto_click_timing(config).interval_sec, 0.2);
  EXPECT_THAT(log.messages(), ElementsAre(HasSubstr("left_auto_click.interval_sec")));
}

TEST(PauseRules, AModifiersPauseOutlastsIt) {
  const std::chrono::steady_clock::time_point start(10s);
  ModifierPause pause;
  EXPECT_FALSE(pause.lasts(false, start));
  EXPECT_TRUE(pause.lasts(true, start));
  EXPECT_TRUE(pause.lasts(false, start + 349ms));
  EXPECT_FALSE(pause.lasts(false, start + 350ms));
}

}  // namespace
}  // namespace corvane
