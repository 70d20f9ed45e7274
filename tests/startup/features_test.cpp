#include "app/startup/features.h"

#include <gtest/gtest.h>
#include <xcb/xcb.h>

#include <QAbstractButton>
#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QTabWidget>
#include <QTimer>
#include <algorithm>
#include <memory>
#include <random>

#include "app/runtime/runtime_machine.h"
#include "src/gui/gui_application.h"
#include "src/gui/tk_gui_adapter.h"
#include "tests/game/game_client.h"
#include "tests/gui/player.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::eventually;
using testing::Player;

bool no_key_is_down() {
  xcb_connection_t* connection = xcb_connect(nullptr, nullptr);
  xcb_query_keymap_reply_t* keys = xcb_query_keymap_reply(connection, xcb_query_keymap(connection), nullptr);
  const bool none =
      std::all_of(std::begin(keys->keys), std::end(keys->keys), [](auto byte) { return byte == 0; });
  free(keys);
  xcb_disconnect(connection);
  return none;
}

// The whole program in this process, beside a practice game, with a player at the window.
class FeaturesTest : public ::testing::Test {
 protected:
  static void SetUpTestSuite() { application_ = std::make_unique<GuiApplication>(); }
  static void TearDownTestSuite() { application_.reset(); }

  void SetUp() override {
    runtime_.start([](const Notice&) { return true; });
    gui_.bind_callbacks(features_.actions());
    features_.show_initial_state();
    // Beside the game, so that both can be clicked.
    window_.move(1300, 0);
    window_.show();
    window_.findChild<QTabWidget*>()->setCurrentIndex(1);
    testing::settle();
  }

  void press(const QWidget& parent, const QString& text) {
    const auto buttons = parent.findChildren<QAbstractButton*>();
    const auto button = std::find_if(buttons.begin(), buttons.end(), [&](const QAbstractButton* candidate) {
      return candidate->isVisible() && candidate->text() == text;
    });
    ASSERT_NE(button, buttons.end()) << text.toStdString();
    ASSERT_TRUE((*button)->isEnabled()) << text.toStdString();
    player_.point_at(**button);
    player_.click();
  }
  bool shows(const QString& text) {
    const auto labels = window_.findChildren<QLabel*>();
    return std::any_of(labels.begin(), labels.end(),
                       [&](const QLabel* label) { return label->text().contains(text); });
  }
  // Answers the question about the scroll's hotkey, as a player does. The question keeps the window's
  // thread, this test's own, until then.
  void start_run() {
    QTimer answer;
    QObject::connect(&answer, &QTimer::timeout, [&] {
      if (QWidget* question = QApplication::activeModalWidget()) {
        answer.stop();
        press(*question, "確定");
      }
    });
    answer.start(20);
    press(window_, "開始");
    ASSERT_TRUE(eventually([&] { return !answer.isActive(); }));
  }

  // The run moves the pointer too, so that a press may miss; a player presses again.
  void stop_run() {
    const auto stopped = [&] { return shows("已中止"); };
    for (int attempt = 0; attempt < 20 && !stopped(); ++attempt) {
      press(window_, "停止");
      eventually(stopped, 300);
    }
    ASSERT_TRUE(stopped());
  }

  static inline std::unique_ptr<GuiApplication> application_;
  GameClient game_{GameOptions{.width = 640, .height = 480, .x = 20, .y = 60}};
  testing_support::TempFolder folder_;
  ConfigManager settings_{
      folder_.write("tarnwick.yaml",
                    "input: {injection_mode: sendinput}\n"
                    "one_click_memory: {step_delay_ms: 100, hotkey_to_click_delay_ms: 50, "
                    "remember_to_escape_delay_ms: 50}\n")};
  InputRuntime runtime_{settings_, folder_.path(), this_machine(settings_, folder_.path())};
  BotGUI window_{GuiOptions{}};
  TkGuiAdapter gui_{window_};
  Features features_{settings_, runtime_, gui_};
  Player player_;
};

TEST_F(FeaturesTest, ACommandComposedInTheWindowArrivesInTheGamesChat) {
  auto* location = window_.findChildren<QComboBox*>().at(0);
  for (auto* choice : window_.findChildren<QComboBox*>()) {
    if (choice->findText("正義神殿") >= 0) location = choice;
  }
  location->setCurrentIndex(location->findText("正義神殿"));
  emit location->activated(location->currentIndex());
  press(window_, "送出一次");
  EXPECT_TRUE(eventually([&] { return shows("已送出"); }));
  const auto chat = game_.events("chat");
  ASSERT_EQ(chat.size(), 1U);
  EXPECT_EQ(chat[0].text, R"(/記憶 \f4正義神殿)");
  EXPECT_TRUE(features_.shut_down());
}

TEST_F(FeaturesTest, ClosingInTheMiddleOfAnyRunLeavesNothingBehind) {
  std::mt19937 random(1);
  start_run();
  for (int round = 0; round < 20; ++round) {
    ASSERT_TRUE(eventually([&] { return !game_.events("key").empty(); })) << round;
    const int pause = std::uniform_int_distribution(0, 700)(random);
    eventually([] { return false; }, pause);
    stop_run();
    EXPECT_TRUE(no_key_is_down()) << round;
    game_.forget();
    start_run();
  }
  window_.close();
  EXPECT_TRUE(features_.shut_down());
  EXPECT_TRUE(no_key_is_down());
}

}  // namespace
}  // namespace corvane
