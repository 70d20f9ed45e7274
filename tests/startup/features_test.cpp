#include "tests/startup/features_fixture.h"

#include <gmock/gmock.h>

#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QScrollArea>
#include <QTimer>
#include <algorithm>
#include <random>

#include "platform/x_connection.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::comes_to_front;
using testing_support::eventually;

bool no_key_is_down() {
  const auto x = platform::XConnection::open();
  const auto keys = x->reply(xcb_query_keymap_reply, xcb_query_keymap(x->get()));
  return std::ranges::all_of(keys->keys, [](auto byte) { return byte == 0; });
}

TEST_F(FeaturesTest, ACommandComposedInTheWindowArrivesInTheGamesChat) {
  Program program(settings_file_, MEMORY_PAGE);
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
  Program program(settings_file_, MEMORY_PAGE);
  press(program.window, "勾選座標");
  QDialog* dialog = nullptr;
  ASSERT_TRUE(eventually([&] { return (dialog = program.window.findChild<QDialog*>()) != nullptr; }));
  ASSERT_TRUE(comes_to_front(*dialog));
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
  Program program(settings_file_, MEMORY_PAGE);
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
  const auto without_driver = folder_.write("driver.yaml", "input: {injection_mode: driver}");
  struct {
    const std::filesystem::path& settings_file;
    std::function<void(ControlPanel&)> start;
  } const workers[] = {
      {settings_file_, [this](auto& window) { start_run(window); }},
      {settings_file_, [this](auto& window) { press(window, "查詢快速記憶地點"); }},
      {settings_file_,
       [this](auto& window) {
         window.template findChild<QTabWidget*>()->setCurrentIndex(0);
         press(window, "施放目前方案");
       }},
      {settings_file_, [this](auto& window) { press_diagnosis(window, "開始診斷"); }},
      {without_driver, [this](auto& window) { press_diagnosis(window, "執行修復"); }},
      {without_driver, [this](auto& window) { press_diagnosis(window, "安裝高相容輸入模式"); }},
  };
  std::mt19937 random(1);
  for (int round = 0; round < 24; ++round) {
    const auto& worker = workers[round % std::size(workers)];
    Program program(worker.settings_file, MEMORY_PAGE);
    QTimer::singleShot(0, &program.window, [&] {
      worker.start(program.window);
      const int longest = round % 6 == 3 ? 4000 : 600;  // a key test waits before it presses
      QTimer::singleShot(std::uniform_int_distribution(0, longest)(random), &program.window, &QWidget::close);
    });
    program.window.run();
    EXPECT_TRUE(program.features.shut_down()) << round;
    EXPECT_TRUE(no_key_is_down()) << round;
  }
}

}  // namespace
}  // namespace corvane
