// Auto click and hold F4 as players use them: switched in the window or from within the game.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <QCheckBox>
#include <cstdlib>

#include "platform/input_calls.h"
#include "platform/x_connection.h"
#include "tests/startup/features_fixture.h"

namespace corvane {
namespace {

using testing::AllOf;
using testing::Each;
using testing::Ge;
using testing::Le;
using testing_support::comes_to_front;
using testing_support::eventually;
using testing_support::settle;

constexpr unsigned KEY_PAGE_UP = 0xff55;
constexpr unsigned KEY_PAGE_DOWN = 0xff56;
constexpr unsigned KEY_ALT = 0xffe9;
constexpr unsigned KEY_TAB = 0xff09;
constexpr unsigned KEY_SHIFT = 0xffe1;
constexpr int SCAN_OF_F4 = 62;

class ClicksFeaturesTest : public FeaturesTest {
 protected:
  static constexpr int ASSIST_PAGE = 0;

  // `play` acts while the window works, as in the program; then the player closes it.
  void run(const std::function<void(Program&)>& play) {
    Program program(settings_file_, ASSIST_PAGE);
    QTimer::singleShot(0, &program.window, [&] {
      play(program);
      program.window.close();
    });
    program.window.run();
    const auto closed = std::chrono::steady_clock::now();
    EXPECT_TRUE(program.features.shut_down());
    EXPECT_LT(std::chrono::steady_clock::now() - closed, std::chrono::milliseconds(500));
    EXPECT_TRUE(nothing_is_down());
  }

  static bool nothing_is_down() {
    const auto x = platform::XConnection::open();
    const auto keys = x->reply(xcb_query_keymap_reply, xcb_query_keymap(x->get()));
    return std::ranges::all_of(keys->keys, [](auto byte) { return byte == 0; }) &&
           !platform::GetAsyncKeyState(platform::VK_LBUTTON);
  }

  static void xdotool(const std::string& command) {
    ASSERT_EQ(std::system(("xdotool " + command).c_str()), 0) << command;
  }
  void go_to_game(int x = 300, int y = 200) {
    xdotool(fmt::format("windowfocus --sync {0} mousemove --window {0} {1} {2}", game_.window(), x, y));
    settle();
  }
  void tap(unsigned key) {
    player_.press(key);
    eventually([] { return false; }, 80);
    player_.release(key);
  }

  std::size_t clicks() {
    return std::ranges::count_if(game_.events("click"), [](const GameEvent& event) { return event.press; });
  }
  // Whether clicks still come, after all under way have arrived.
  bool is_clicked() {
    eventually([] { return false; }, 400);
    game_.forget();
    eventually([] { return false; }, 700);
    return clicks() > 0;
  }
};

TEST_F(ClicksFeaturesTest, PageKeysSwitchClickingFromTheGameAndItFollowsTheGameOnly) {
  run([&](Program& program) {
    auto& box = *program.window.assist_page().findChild<QCheckBox*>();
    xdotool(fmt::format("windowfocus --sync {0} mousemove --window {0} 300 200", game_.window()));
    tap(KEY_PAGE_UP);  // in the same moment
    ASSERT_TRUE(eventually([&] { return clicks() >= 3; }));
    EXPECT_TRUE(box.isChecked());
    EXPECT_FALSE(program.window.isActiveWindow());
    EXPECT_TRUE(shows(program.window, "左鍵連點中（隨機間隔 0.18~0.24s，僅前景）"));
    EXPECT_EQ(game_.events("click").back().x, 300);

    xdotool(fmt::format("windowmove --sync {} 620 300", game_.window()));  // the pointer stays behind
    EXPECT_FALSE(is_clicked()) << "beside the moved game";
    go_to_game();
    EXPECT_TRUE(is_clicked()) << "in the moved game";

    program.window.move(700, 300);
    program.window.raise();
    settle();
    player_.point_at(program.window, QPoint(5, 5));
    EXPECT_FALSE(is_clicked()) << "under our window";
    EXPECT_TRUE(box.isChecked());
    program.window.move(1300, 0);
    go_to_game();
    EXPECT_TRUE(is_clicked()) << "uncovered";

    player_.press(KEY_ALT);
    tap(KEY_TAB);
    EXPECT_FALSE(is_clicked()) << "while the player chooses a window";
    player_.release(KEY_ALT);
    // A busy window manager may take the keys for another choice; a player then chooses again.
    for (int tries = 0; tries < 10 && !comes_to_front(program.window, 1000); ++tries) {
      player_.press(KEY_ALT);
      tap(KEY_TAB);
      player_.release(KEY_ALT);
    }
    EXPECT_TRUE(comes_to_front(program.window));
    go_to_game();
    EXPECT_TRUE(is_clicked()) << "back in the game";

    xdotool(fmt::format("windowminimize --sync {}", game_.window()));
    EXPECT_FALSE(is_clicked()) << "minimised";
    xdotool(fmt::format("windowmap --sync {0} windowactivate --sync {0}", game_.window()));
    settle();
    go_to_game();
    EXPECT_TRUE(is_clicked()) << "restored";

    tap(KEY_PAGE_DOWN);
    EXPECT_TRUE(eventually([&] { return shows(program.window, "左鍵連點：已停止"); }));
    EXPECT_FALSE(is_clicked());
    EXPECT_FALSE(box.isChecked());

    // In our own window, the press comes by two ways.
    program.window.activateWindow();
    ASSERT_TRUE(comes_to_front(program.window));
    tap(KEY_PAGE_UP);
    settle();
    EXPECT_TRUE(shows(program.window, "隨機間隔")) << "a second start would say so";
  });
}

TEST_F(ClicksFeaturesTest, F4ComesInShortTapsAndKeepsOutOfThePlayersWay) {
  run([&](Program& program) {
    press(program.window, "啟用 F4");
    ASSERT_TRUE(eventually([&] { return shows(program.window, "按住 F4 中（撿物品）"); }));
    go_to_game();
    ASSERT_TRUE(eventually([&] { return game_.events("key").size() >= 20; }));

    std::vector<double> holds;
    double pressed = 0;
    for (const GameEvent& event : game_.events("key")) {
      EXPECT_EQ(event.scan, SCAN_OF_F4);
      EXPECT_FALSE(event.repeat);
      if (event.press) {
        pressed = event.time;
      } else {
        holds.push_back(event.time - pressed);
      }
    }
    constexpr double LATE = 60;  // on a busy machine
    EXPECT_THAT(holds, Each(AllOf(Ge(78 - LATE), Le(142 + LATE))));

    const auto f4_comes = [&] {
      eventually([] { return false; }, 200);
      game_.forget();
      eventually([] { return false; }, 700);
      return std::ranges::any_of(game_.events("key"),
                                 [](const GameEvent& event) { return event.scan == SCAN_OF_F4; });
    };
    for (const unsigned modifier : {KEY_SHIFT, KEY_ALT}) {
      player_.press(modifier);
      EXPECT_FALSE(f4_comes());
      player_.release(modifier);
    }
    EXPECT_TRUE(f4_comes());
    go_to_game(300, -10);  // the title bar
    player_.hold_button();
    EXPECT_FALSE(f4_comes());
    player_.release_button();
    EXPECT_TRUE(f4_comes());
    EXPECT_TRUE(shows(program.window, "按住 F4 中（撿物品）"));

    // Both run when the window closes.
    go_to_game();
    tap(KEY_PAGE_UP);
    EXPECT_TRUE(is_clicked());
  });
}

}  // namespace
}  // namespace corvane
