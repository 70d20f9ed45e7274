// The diagnostics page as a helper at the phone has a player use it.
#include <gmock/gmock.h>

#include <cstdlib>

#include "tests/startup/features_fixture.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::comes_to_front;
using testing_support::eventually;

class DiagnosisFeaturesTest : public FeaturesTest {
 protected:
  void point_into_game(int x, int y) {
    const std::string command = "xdotool mousemove --window " + std::to_string(game_.window()) + " " +
                                std::to_string(x) + " " + std::to_string(y);
    ASSERT_EQ(std::system(command.c_str()), 0);
  }
};

TEST_F(DiagnosisFeaturesTest, TheKeyTestReachesTheGameInEachWay) {
  Program program(settings_file_, MEMORY_PAGE);
  press_diagnosis(program.window, "開始診斷");
  ASSERT_TRUE(eventually([&] { return shows(program.window, "診斷中（F5, hold=200ms）"); }));
  point_into_game(300, 200);
  player_.click();
  EXPECT_TRUE(eventually([&] { return shows(program.window, "完成 — 4/4 種方法成功送出"); }, 30'000));
  constexpr int SCAN_OF_F5 = 63;
  const auto keys = game_.events("key");
  EXPECT_EQ(std::ranges::count_if(keys, [](auto& key) { return key.press && key.scan == SCAN_OF_F5; }), 4);
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(DiagnosisFeaturesTest, ACapturedPointIsClickedWhereThePlayerPointed) {
  PanelOptions options;
  options.saved_points = true;
  Program program(settings_file_, MEMORY_PAGE, options);
  press_diagnosis(program.window, "擷取目前滑鼠座標(3秒)");
  point_into_game(123, 234);
  ASSERT_TRUE(eventually([&] { return shows(program.window, "已擷取固定座標：001 (123, 234)"); }, 20'000));
  game_.forget();
  press_diagnosis(program.window, "左鍵點擊");
  EXPECT_TRUE(eventually([&] { return shows(program.window, "已點擊"); }));
  ASSERT_TRUE(game_.wait_for_count("click", 2));
  EXPECT_THAT(game_.steps(), ElementsAre("click 123,234"));
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(DiagnosisFeaturesTest, TheToolsPageSwitchesAutoClickToo) {
  Program program(settings_file_, MEMORY_PAGE);
  auto& window = *program.window.findChild<DeveloperWindow*>();
  window.move(680, 400);
  window.show_in_front();
  ASSERT_TRUE(comes_to_front(window));
  testing_support::settle();
  press(window, "開始連點");
  ASSERT_TRUE(eventually([&] { return shows(window, "左鍵連點中"); }));
  point_into_game(300, 200);
  player_.click();
  EXPECT_TRUE(eventually([&] { return game_.events("click").size() > 6; }, 20'000));
  player_.point_at(*testing_support::button(window, "停止連點"));
  testing_support::settle();  // a click in the game may be under way
  player_.click();
  EXPECT_TRUE(eventually([&] { return shows(window, "左鍵連點：已停止"); }));
  EXPECT_TRUE(program.features.shut_down());
}

}  // namespace
}  // namespace corvane
