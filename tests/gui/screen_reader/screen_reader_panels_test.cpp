#include <gmock/gmock.h>

#include <QApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QWindow>

#include "gui/gui_application.h"
#include "gui/screen_reader/marking_window.h"
#include "gui/screen_reader/recognition_panel.h"
#include "gui/screen_reader/screen_info_panel.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::button;
using testing_support::captioned;
using testing_support::shows;

class ScreenReaderPanelsTest : public testing::Test {
 protected:
  const GuiApplication application_;
};

// Its two corners are fractions of the picture as the window shows it.
void draw(MarkingWindow& window, QPointF from, QPointF to) {
  const auto send = [&](QEvent::Type type, QPointF fraction, Qt::MouseButtons held) {
    const QRectF place = window.picture_place();
    const QPointF point =
        place.topLeft() + QPointF(fraction.x() * place.width(), fraction.y() * place.height());
    QMouseEvent event(type, point, window.mapToGlobal(point), Qt::LeftButton, held, Qt::NoModifier);
    QApplication::sendEvent(&window, &event);
  };
  send(QEvent::MouseButtonPress, from, Qt::LeftButton);
  send(QEvent::MouseMove, to, Qt::LeftButton);
  send(QEvent::MouseButtonRelease, to, Qt::NoButton);
}

// As the desktop tells of it: a key that is held is let go and pressed again in the same instant.
void stroke(const QWidget& window, Qt::Key key, int repeats = 0) {
  for (quint64 time = 1; repeats >= 0; ++time, --repeats) {
    for (const auto& [type, at] :
         {std::pair(QEvent::KeyPress, time), std::pair(QEvent::KeyRelease, time + 1)}) {
      QKeyEvent event(type, key, Qt::NoModifier);
      event.setTimestamp(at);
      QApplication::sendEvent(window.windowHandle(), &event);
    }
  }
}

TEST_F(ScreenReaderPanelsTest, MarksAreMeasuredInThePicturesPixels) {
  QWidget panel;
  auto* window = new MarkingWindow(panel, Picture(1000, 800, 3), {"1", "2", "3", "4", "5"});
  window->setAttribute(Qt::WA_DeleteOnClose, false);
  EXPECT_NEAR(window->picture_place().width() * window->devicePixelRatioF(), 1000, 1);

  draw(*window, {0.1, 0.2}, {0.5, 0.6});
  stroke(*window, Qt::Key_Return, 5);
  EXPECT_EQ(window->windowTitle(), "2") << "a held key answers once";
  window->resize(500, 500);  // shows it smaller, with room above and below
  draw(*window, {0.5, 0.6}, {0.1, 0.2});
  stroke(*window, Qt::Key_Enter);
  draw(*window, {0.9, 0.5}, {1.5, 1.5});
  stroke(*window, Qt::Key_Enter);
  draw(*window, {0.1, 0.1}, {0.2, 0.2});
  stroke(*window, Qt::Key_Escape);
  window->close();
  EXPECT_EQ(window->result(), QDialog::Accepted);
  EXPECT_THAT(window->marks(), ElementsAre(PixelRect{100, 160, 400, 320}, PixelRect{100, 160, 400, 320},
                                           PixelRect{900, 400, 100, 400}, PixelRect{}, PixelRect{}));
}

TEST_F(ScreenReaderPanelsTest, ReadsTheIntervalAsTyped) {
  ScreenInfoPanel panel;
  RecognitionPanel recognition([](const std::string&) {});
  double taken = 0;
  panel.bind({.start = [&](double interval_sec, bool) { taken = interval_sec; }, .stop = {}, .open = {}});
  recognition.bind(
      {.mark_area = {}, .test = {}, .start = [&](double interval_sec) { taken = interval_sec; }, .stop = {}});
  const struct {
    const char* typed;
    double reader;
    const char* reader_shows;
    double recognition;
    const char* recognition_shows;
  } cases[] = {{"0.2", 0.2, "0.2", 0.2, "0.2"},
               {"", 0.6, "0.6", 0.5, "0.5"},
               {"5", 2.0, "2", 5, "5"},
               {"nan", 2.0, "2", 0.1, "0.1"},
               {"-inf", 0.05, "0.05", 0.1, "0.1"},
               {" 1.23456789 ", 1.23456789, "1.23457", 1.23456789, "1.23457"}};
  for (const auto& test : cases) {
    captioned<QLineEdit>(panel, "掃描間隔(秒)")->setText(test.typed);
    button(panel, "開始讀取")->click();
    EXPECT_EQ(taken, test.reader) << test.typed;
    EXPECT_EQ(captioned<QLineEdit>(panel, "掃描間隔(秒)")->text(), test.reader_shows);

    captioned<QLineEdit>(recognition, "間隔(秒)")->setText(test.typed);
    button(recognition, "開始即時文字辨識")->click();
    EXPECT_EQ(taken, test.recognition) << test.typed;
    EXPECT_EQ(captioned<QLineEdit>(recognition, "間隔(秒)")->text(), test.recognition_shows);
    button(recognition, "停止即時文字辨識")->click();
  }
}

TEST_F(ScreenReaderPanelsTest, ShowsWhatIsReadAndKeepsItAfterTheEnd) {
  ScreenInfoPanel panel;
  panel.bind({.start = [&](double, bool) { panel.show({success("讀取中"), true}); }, .stop = {}, .open = {}});
  const auto* ui = captioned<QPlainTextEdit>(panel, "UI文字");
  const auto* battle = captioned<QPlainTextEdit>(panel, "戰鬥文字");

  button(panel, "開始讀取")->click();
  QApplication::processEvents();
  EXPECT_EQ(ui->toPlainText(), "等待中");
  EXPECT_TRUE(shows(panel, "效能：等待中"));
  EXPECT_FALSE(button(panel, "區域預覽")->isEnabled());
  EXPECT_TRUE(button(panel, "停止")->isEnabled());

  panel.show_region_texts({" 一 \n\n\u3000二\u2028", ""}, "HPbar=三\n");
  panel.show_text(" 一\n二 ");
  panel.show({danger("讀取失敗：DXcam 取圖失敗")});
  QApplication::processEvents();
  EXPECT_EQ(ui->toPlainText(), "一 | 二 || 主區: HPbar=三");
  EXPECT_EQ(battle->toPlainText(), "-");
  EXPECT_EQ(captioned<QPlainTextEdit>(panel, "最新文字")->toPlainText(), "一\n二");
  EXPECT_TRUE(shows(panel, "效能：-")) << "nothing is waited for any more";
  EXPECT_TRUE(button(panel, "區域預覽")->isEnabled());
}

TEST_F(ScreenReaderPanelsTest, TheTextBoxesStayInPlaceWhileReading) {
  ScreenInfoPanel panel;
  panel.resize(565, panel.sizeHint().height());
  panel.QWidget::show();
  const auto places = [&] {
    testing_support::settle();
    return std::pair(captioned<QPlainTextEdit>(panel, "UI文字")->y(),
                     captioned<QPlainTextEdit>(panel, "戰鬥文字")->y());
  };
  const auto before = places();
  panel.show({success("讀取中"), true});
  panel.show_text("體力 1729/3598 | 魔力 4826/6494 | 野狼攻擊了你\n你得到了 4857 金幣。\n恭喜你升到 72 級！");
  panel.show({success("執行中（rapidocr, all_text, lines=12, game_only=True, dual=True, ui_mode=per_target, "
                      "battle_motion=12） | perf(cap=12.3ms, ui=345.6ms, battle=345.6ms, q=12)"),
              true});
  EXPECT_EQ(places(), before);
}

TEST_F(ScreenReaderPanelsTest, RecognitionSaysWhatBecomesOfItsButtons) {
  std::string told;
  RecognitionPanel panel([&](std::string text) { told = std::move(text); });
  button(panel, "框選文字區")->click();
  button(panel, "測試文字辨識")->click();
  EXPECT_EQ(told, "");
  button(panel, "開始即時文字辨識")->click();
  EXPECT_TRUE(shows(panel, "即時文字辨識：未綁定 callback"));
  EXPECT_TRUE(button(panel, "開始即時文字辨識")->isEnabled());

  bool fails = false;
  const auto work = [&] {
    if (fails) throw std::runtime_error("fails");
  };
  panel.bind({.mark_area = work, .test = work, .start = [&](double) { work(); }, .stop = work});
  button(panel, "開始即時文字辨識")->click();
  EXPECT_TRUE(shows(panel, "即時文字辨識：辨識中"));
  EXPECT_FALSE(captioned<QLineEdit>(panel, "間隔(秒)")->isEnabled());
  button(panel, "停止即時文字辨識")->click();
  EXPECT_TRUE(shows(panel, "即時文字辨識：已停止"));

  button(panel, "開始即時文字辨識")->click();
  fails = true;
  button(panel, "停止即時文字辨識")->click();
  EXPECT_TRUE(shows(panel, "即時文字辨識：停止失敗"));
  button(panel, "開始即時文字辨識")->click();
  EXPECT_TRUE(shows(panel, "即時文字辨識：啟動失敗"));
  button(panel, "測試文字辨識")->click();
  EXPECT_EQ(told, "測試選單 OCR 失敗");
}

}  // namespace
}  // namespace corvane
