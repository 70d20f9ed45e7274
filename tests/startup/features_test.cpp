#include "startup/features.h"

#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QScrollArea>
#include <QTabWidget>
#include <QTimer>
#include <algorithm>
#include <memory>
#include <random>

#include "gui/gui_application.h"
#include "platform/x_connection.h"
#include "readiness/machine.h"
#include "tests/gui/player.h"
#include "tests/practice_game/game_client.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::eventually;
using testing_support::Player;

bool no_key_is_down() {
  const auto x = platform::XConnection::open();
  const auto keys = x->reply(xcb_query_keymap_reply, xcb_query_keymap(x->get()));
  return std::ranges::all_of(keys->keys, [](auto byte) { return byte == 0; });
}

// The whole program in this process, beside a practice game, with a player at the window.
class FeaturesTest : public testing::Test {
 protected:
  struct Program {
    explicit Program(const std::filesystem::path& settings_file) : settings(settings_file) {
      window.move(1300, 0);  // beside the game, so that both can be clicked
      window.show();
      window.findChild<QTabWidget*>()->setCurrentIndex(1);
      eventually([&] { return window.isActiveWindow(); });
      testing_support::settle();
    }

    ConfigManager settings;
    struct StartedRuntime : InputRuntime {
      explicit StartedRuntime(ConfigManager& settings)
          : InputRuntime(settings, "", this_machine(settings, "")) {
        start([](const Notice&) { return true; });
      }
    };
    StartedRuntime runtime{settings};
    ControlPanel window{PanelOptions{}};
    Features features{settings, runtime, window};
  };

  static void SetUpTestSuite() { application_ = std::make_unique<GuiApplication>(); }
  static void TearDownTestSuite() { application_.reset(); }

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
  static bool shows(const QWidget& window, const QString& text) {
    const auto labels = window.findChildren<QLabel*>();
    return std::any_of(labels.begin(), labels.end(),
                       [&](const QLabel* label) { return label->text().contains(text); });
  }
  // Answers the question about the scroll's hotkey, as a player does. The question keeps the window's
  // thread, this test's own, until then.
  void start_run(const QWidget& window) {
    QTimer answer;
    QObject::connect(&answer, &QTimer::timeout, [&] {
      if (QWidget* question = QApplication::activeModalWidget()) {
        answer.stop();
        press(*question, "確定");
      }
    });
    answer.start(20);
    press(window, "開始");
    ASSERT_TRUE(eventually([&] { return !answer.isActive(); }));
  }

  static inline std::unique_ptr<GuiApplication> application_;
  GameClient game_{GameOptions{.width = 640, .height = 480, .x = 20, .y = 60}};
  testing_support::TempFolder folder_;
  const std::filesystem::path settings_file_ =
      folder_.write("tarnwick.yaml",
                    "input: {injection_mode: sendinput}\n"
                    "one_click_memory: {step_delay_ms: 100, hotkey_to_click_delay_ms: 50}\n");
  Player player_;
};

TEST_F(FeaturesTest, ACommandComposedInTheWindowArrivesInTheGamesChat) {
  Program program(settings_file_);
  for (auto* choice : program.window.findChildren<QComboBox*>()) {
    const int index = choice->findText("正義神殿");
    if (index < 0) continue;
    choice->setCurrentIndex(index);
    emit choice->activated(index);
  }
  press(program.window, "送出一次");
  EXPECT_TRUE(eventually([&] { return shows(program.window, "已送出"); }));
  const auto chat = game_.events("chat");
  ASSERT_EQ(chat.size(), 1U);
  EXPECT_EQ(chat[0].text, R"(/記憶 \f4正義神殿)");
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(FeaturesTest, ARunGoesOverTheLocationsThatThePlayerTicked) {
  Program program(settings_file_);
  press(program.window, "勾選座標");
  QDialog* dialog = nullptr;
  ASSERT_TRUE(eventually([&] {
    dialog = program.window.findChild<QDialog*>();
    return dialog && dialog->isActiveWindow();
  }));
  testing_support::settle();
  const auto boxes = dialog->findChildren<QCheckBox*>();
  press(*dialog, "全不選");
  ASSERT_TRUE(eventually([&] { return std::ranges::none_of(boxes, &QCheckBox::isChecked); }));
  for (const int number : {14, 15}) {
    QCheckBox* box = boxes.at(number - 1);
    dialog->findChild<QScrollArea*>()->ensureWidgetVisible(box);
    player_.point_at(*box, QPoint(10, box->height() / 2));
    player_.click();
    ASSERT_TRUE(eventually([&] { return box->isChecked(); })) << number;
  }
  press(*dialog, "套用");
  ASSERT_TRUE(eventually([&] { return shows(program.window, "已更新勾選：2/28"); }));

  start_run(program.window);
  EXPECT_TRUE(eventually([&] { return shows(program.window, "一鍵記憶完成"); }, 20'000));
  eventually([&] { return game_.steps().size() >= 11; });
  // Each chat line begins with an Esc that closes whatever was open.
  EXPECT_THAT(game_.steps(),
              ElementsAre("F6", "click 20,232", "Esc", R"(say /記憶 \fD古魯丁-地監入口)", "Esc", "F6",
                          "click 188,230", "click 20,70", "Esc", R"(say /記憶 \f3奇岩-倉庫管理員)", "Esc"));
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(FeaturesTest, ARunThatIsStoppedCanStartAgain) {
  Program program(settings_file_);
  EXPECT_TRUE(shows(program.window, "已載入「通用」內建座標 28 筆"));
  for (int round = 0; round < 2; ++round) {
    start_run(program.window);
    ASSERT_TRUE(game_.wait_for_count("key", 1));
    // The run moves the pointer too, so that a press may miss; a player presses again.
    const auto stopped = [&] { return shows(program.window, "已中止"); };
    for (int attempt = 0; attempt < 20 && !stopped(); ++attempt) {
      press(program.window, "停止");
      eventually(stopped, 300);
    }
    ASSERT_TRUE(stopped());
    game_.forget();
  }
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(FeaturesTest, ClosingInTheMiddleOfAnyWorkerLeavesNothingBehind) {
  std::mt19937 random(1);
  for (int round = 0; round < 20; ++round) {
    Program program(settings_file_);
    const auto start_worker = [&] {
      if (round % 2 == 0) {
        start_run(program.window);
      } else {
        press(program.window, "查詢快速記憶地點");
      }
      QTimer::singleShot(std::uniform_int_distribution(0, 600)(random), &program.window, &QWidget::close);
    };
    QTimer::singleShot(0, &program.window, start_worker);
    program.window.run();
    EXPECT_TRUE(program.features.shut_down()) << round;
    EXPECT_TRUE(no_key_is_down()) << round;
  }
}

}  // namespace
}  // namespace corvane
