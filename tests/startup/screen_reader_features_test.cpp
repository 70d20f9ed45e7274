#include <fmt/format.h>
#include <gmock/gmock.h>

#include <QPlainTextEdit>
#include <cstdlib>

#include "gui/screen_reader/marking_window.h"
#include "gui/screen_reader/preview_window.h"
#include "tests/gui/controls.h"
#include "tests/startup/features_fixture.h"

namespace corvane {
namespace {

using testing_support::button;
using testing_support::captioned;
using testing_support::eventually;

constexpr int LAST_PAGE = 3;
constexpr unsigned ENTER = 0xff0d;
constexpr unsigned ESCAPE = 0xff1b;
constexpr unsigned PAGE_UP = 0xff55;

class ScreenReaderFeaturesTest : public FeaturesTest {
 protected:
  ScreenReaderFeaturesTest() : FeaturesTest(WithHud{}) {}

  static PanelOptions with_screen_info() {
    PanelOptions options;
    options.screen_info = true;
    return options;
  }
  void stroke(unsigned key) {
    player_.press(key);
    player_.release(key);
  }
  template <typename Window>
  Window* wait_for_window() {
    Window* window = nullptr;
    const auto shown = [&] {
      return (window = dynamic_cast<Window*>(QApplication::activeModalWidget())) != nullptr;
    };
    if (!eventually(shown, 60'000) || !testing_support::comes_to_front(*window)) return nullptr;
    testing_support::settle();
    return window;
  }
  void mark(MarkingWindow& window, const char* name, const QRectF& part) {
    ASSERT_TRUE(eventually([&] { return window.windowTitle().contains(name); })) << name;
    const QRectF place = window.picture_place();
    const auto point = [&](QPointF fraction) {
      return (place.topLeft() + QPointF(fraction.x() * place.width(), fraction.y() * place.height()))
          .toPoint();
    };
    // From the lower right corner: a rectangle may be drawn either way.
    player_.point_at(window, point(part.bottomRight()));
    player_.hold_button();
    player_.point_at(window, point(part.topLeft()));
    player_.release_button();
    testing_support::settle();
    stroke(ENTER);
  }
  void leave_out(MarkingWindow& window, const char* name) {
    ASSERT_TRUE(eventually([&] { return window.windowTitle().contains(name); })) << name;
    stroke(ESCAPE);
  }
};

TEST_F(ScreenReaderFeaturesTest, MarksRegionsShowsThemAndReadsThem) {
  hud_.write("體力 1729/3598\n魔力 4826/6494\n你得到了 4857 金幣。\n恭喜你升到 72 級！\n");
  Program program(settings_file_, LAST_PAGE, with_screen_info());
  int clicks_started = 0;
  program.window.bind_page_keys([&] { ++clicks_started; }, {});

  press(program.window, "框選主區");
  auto* marking = wait_for_window<MarkingWindow>();
  ASSERT_TRUE(marking);
  stroke(PAGE_UP);
  mark(*marking, "HPbar", {0.02, 0.05, 0.2, 0.04});
  mark(*marking, "MPbar", {0.02, 0.1, 0.2, 0.04});
  leave_out(*marking, "角色資訊");
  mark(*marking, "聊天對話框", {0.02, 0.7, 0.45, 0.25});
  for (const char* name : {"buff區", "快捷物品區域", "系統功能區域"}) leave_out(*marking, name);
  mark(*marking, "戰鬥區域", {0.3, 0.15, 0.6, 0.5});
  EXPECT_TRUE(eventually(
      [&] { return shows(program.window, "已更新主區：UI 3 個，戰鬥區=已設定；請按開始讀取驗證"); }));
  EXPECT_TRUE(game_.events("char").empty()) << "no key of the marking reached the game";

  press(program.window, "區域預覽");
  ASSERT_TRUE(wait_for_window<PreviewWindow>());
  stroke(PAGE_UP);
  EXPECT_TRUE(eventually([&] {
    return shows(program.window, "區域預覽完成（UI命中：R1=HPbar | R2=MPbar | R3=聊天對話框；戰鬥：無）");
  }));
  EXPECT_EQ(clicks_started, 0);

  const auto xdotool = [&](const std::string& command) {
    ASSERT_EQ(std::system(fmt::format(fmt::runtime("xdotool " + command), game_.window()).c_str()), 0);
  };
  press(program.window, "開始讀取");
  ASSERT_TRUE(eventually([&] { return shows(program.window, "遊戲不在前景"); }, 60'000));
  xdotool("windowactivate {}");
  const auto* texts = captioned<QPlainTextEdit>(program.window, "UI文字");
  const auto reads = [&](const char* text) {
    return eventually([&] { return texts->toPlainText().contains(text); }, 60'000);
  };
  EXPECT_TRUE(reads("HPbar=體力 1729/3598 | MPbar=魔力 4826/6494")) << texts->toPlainText().toStdString();
  EXPECT_TRUE(reads("恭喜你升到 72 級")) << texts->toPlainText().toStdString();

  xdotool("windowsize {} 1000 760");
  hud_.write("體力 35/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(reads("HPbar=體力 35/3598")) << texts->toPlainText().toStdString();
  press(program.window, "停止");
  EXPECT_TRUE(eventually([&] { return button(program.window, "開始讀取")->isEnabled(); }, 20'000));
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(ScreenReaderFeaturesTest, ShowsFallingHealthInTime) {
  const auto texts = [](int health) {
    return fmt::format(
        "體力 {0}/3598\n魔力 4826/6494\n野狼攻擊了你，損失 300 點體力。\n你得到了 {0} 金幣。\n", health);
  };
  hud_.write(texts(3598));
  Program program(folder_.write("regions.yaml", std::string("screen_info:\n") + HUD_REGIONS), LAST_PAGE,
                  with_screen_info());
  press(program.window, "開始讀取");
  ASSERT_EQ(std::system(fmt::format("xdotool windowactivate {}", game_.window()).c_str()), 0);
  const auto* box = captioned<QPlainTextEdit>(program.window, "UI文字");
  const auto shown = [&](int health) {
    return box->toPlainText().contains(QString("HPbar=體力 %1/3598").arg(health));
  };
  ASSERT_TRUE(eventually([&] { return shown(3598); }, 60'000));

  qint64 latest_ms = 0;
  for (int health = 3298; health > 1000; health -= 300) {
    QElapsedTimer since_change;
    since_change.start();
    hud_.write(texts(health));
    EXPECT_TRUE(eventually([&] { return shown(health); })) << box->toPlainText().toStdString();
    latest_ms = std::max(latest_ms, since_change.elapsed());
    eventually([&] { return since_change.hasExpired(1000); });
  }
  // One second on a machine with nothing else to do.
  EXPECT_LT(latest_ms, 2500);
  press(program.window, "停止");
  EXPECT_TRUE(eventually([&] { return button(program.window, "開始讀取")->isEnabled(); }, 20'000));
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(ScreenReaderFeaturesTest, ClosingTheProgramEndsTheMarking) {
  Program program(settings_file_, LAST_PAGE, with_screen_info());
  press(program.window, "框選主區");
  auto* marking = wait_for_window<MarkingWindow>();
  ASSERT_TRUE(marking);
  mark(*marking, "HPbar", {0.02, 0.05, 0.2, 0.04});
  ASSERT_TRUE(eventually([&] { return marking->windowTitle().contains("MPbar"); }));
  program.window.request_close();
  EXPECT_TRUE(eventually([&] { return !program.window.isVisible() && !QApplication::activeModalWidget(); }));
  EXPECT_TRUE(program.features.shut_down());
  EXPECT_TRUE(program.settings.get_section("screen_info").empty()) << "half a marking isn't kept";
}

}  // namespace
}  // namespace corvane
