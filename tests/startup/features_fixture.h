#pragma once

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QElapsedTimer>
#include <QLabel>
#include <QTabWidget>
#include <QTimer>
#include <algorithm>
#include <memory>

#include "gui/gui_application.h"
#include "gui/panel/developer_window.h"
#include "readiness/machine.h"
#include "startup/features.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"
#include "tests/practice_game/game_client.h"
#include "tests/practice_game/hud_file.h"
#include "tests/support/temp_folder.h"

namespace corvane {

// The whole program in this process, beside a practice game, with a player at the window.
class FeaturesTest : public testing::Test {
 protected:
  static constexpr int MEMORY_PAGE = 1;
  static constexpr int TRADE_PAGE = 2;

  FeaturesTest() : game_({.width = 640, .height = 480, .x = 20, .y = 60}) {}
  // With a game of full size that shows what `hud_` says.
  struct WithHud {};
  explicit FeaturesTest(WithHud) : game_({.x = 0, .y = 60, .hud = hud_.path()}) {}

  struct Program {
    Program(const std::filesystem::path& settings_file, int page, const PanelOptions& options = {})
        : settings(settings_file), window(options) {
      window.move(1300, 0);  // beside the game, so that both can be clicked
      window.show();
      window.findChild<QTabWidget*>()->setCurrentIndex(page);
      testing_support::comes_to_front(window);
      testing_support::settle();
    }

    ConfigManager settings;
    struct StartedReadiness : InputReadiness {
      explicit StartedReadiness(ConfigManager& settings)
          : InputReadiness(settings, "", this_machine(settings, "")) {
        start([](const Notice&) { return true; });
      }
    };
    StartedReadiness readiness{settings};
    ControlPanel window;
    Features features{settings, readiness, window};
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
  // On the page that says why input doesn't reach the game.
  void press_diagnosis(const ControlPanel& panel, const QString& text) {
    auto& window = *panel.findChild<DeveloperWindow*>();
    window.move(680, 400);
    window.show_in_front();
    ASSERT_TRUE(testing_support::comes_to_front(window));
    window.notebook().setCurrentIndex(window.notebook().count() - 1);
    testing_support::settle();
    window.notebook().current_page()->ensureWidgetVisible(testing_support::button(window, text));
    press(window, text);
  }
  // Answers the question about the scroll's hotkey, as a player does. The question keeps the window's
  // thread, this test's own, until then.
  void start_run(const QWidget& window) {
    QTimer answer;
    QElapsedTimer answered;
    QObject::connect(&answer, &QTimer::timeout, [&] {
      QWidget* question = QApplication::activeModalWidget();
      if (!question && answered.isValid()) answer.stop();
      // Again after a while: the desktop may still have been moving the question to its place.
      if (question && (!answered.isValid() || answered.hasExpired(500))) {
        answered.start();
        press(*question, "確定");
      }
    });
    answer.start(20);
    press(window, "開始");
    ASSERT_TRUE(testing_support::eventually([&] { return !answer.isActive(); }));
  }

  static inline std::unique_ptr<GuiApplication> application_;
  testing_support::TempFolder folder_;
  const HudFile hud_{folder_.path() / "hud"};
  GameClient game_;
  const std::filesystem::path settings_file_ =
      folder_.write("tarnwick.yaml",
                    "input: {injection_mode: sendinput}\n"
                    "one_click_memory: {step_delay_ms: 100, hotkey_to_click_delay_ms: 50}\n");
  testing_support::Player player_;
};

}  // namespace corvane
