#include "gui/maps/map_card.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QLabel>
#include <QPushButton>

#include "gui/gui_application.h"
#include "gui/maps/map_viewer.h"
#include "gui/widgets.h"
#include "tests/gui/maps/local_map_service.h"
#include "tests/gui/player.h"
#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing_support::answer;
using testing_support::CapturedLog;
using testing_support::eventually;
using testing_support::LocalMapService;
using testing_support::picture_answer;
using testing_support::TempFolder;

// What the player sees of a row: its status and the buttons that can be pressed.
std::string row_of(const QWidget& card, int index) {
  const auto* row = card.findChildren<QGroupBox*>().at(index);
  std::string seen = row->findChild<QLabel*>()->text().toStdString();
  for (const QPushButton* button : row->findChildren<QPushButton*>()) {
    if (button->isEnabled()) seen += " [" + button->text().toStdString() + "]";
  }
  return seen;
}

void press(const QWidget& card, int index, std::string_view text) {
  for (QPushButton* button : card.findChildren<QGroupBox*>().at(index)->findChildren<QPushButton*>()) {
    if (button->text() == to_qt(text)) button->click();
  }
}

struct MapCardTest : testing::Test {
  MapOptions options(const std::string& service) {
    return {.maps = {{"甲", "id1", "1.png"}, {"乙", "id2", "2.png"}, {"丙", "", "3.png"}},
            .folder = folder.path(),
            .service = {.address = service}};
  }

  const GuiApplication application;
  const TempFolder folder;
};

TEST_F(MapCardTest, ARowFollowsItsMapFromDownloadToDeletion) {
  folder.write("2.png", std::string(1536, 'x'));
  QTcpSocket* line = nullptr;
  const LocalMapService server({[&](QTcpSocket& asked) {
                                  asked.write("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nma");
                                  line = &asked;
                                },
                                answer("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n")});
  const MapCard card(options(server.address()));
  EXPECT_EQ(row_of(card, 0), "未下載 [下載]");
  EXPECT_EQ(row_of(card, 1), "已下載（1.5 KB） [開啟] [刪除]");

  press(card, 0, "下載");
  EXPECT_EQ(row_of(card, 0), "下載中...");
  EXPECT_TRUE(eventually([&] { return row_of(card, 0) == "下載中... 66%"; }));
  line->write("p");
  EXPECT_TRUE(eventually([&] { return row_of(card, 0) == "已下載（3 B） [開啟] [刪除]"; }));

  press(card, 1, "刪除");
  EXPECT_EQ(row_of(card, 1), "未下載 [下載]");
  EXPECT_FALSE(std::filesystem::exists(folder.path() / "2.png"));
  press(card, 1, "下載");
  EXPECT_TRUE(eventually([&] { return row_of(card, 1) == "下載失敗：HTTP 404 [下載]"; }));

  press(card, 2, "下載");
  EXPECT_EQ(row_of(card, 2), "下載失敗：尚未設定地圖檔案，設定方法請見 README [下載]");
}

TEST_F(MapCardTest, ClosingTheProgramEndsADownload) {
  const LocalMapService server(
      {[](QTcpSocket& line) { line.write("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nma"); }});
  const MapCard card(options(server.address()));
  press(card, 0, "下載");
  ASSERT_TRUE(eventually([&] { return folder.file_count() == 1; }));
  QMetaObject::invokeMethod(
      qApp, [] { QCoreApplication::exit(); }, Qt::QueuedConnection);
  QCoreApplication::exec();
  EXPECT_EQ(folder.file_count(), 0U);
}

TEST_F(MapCardTest, OpensAMapOrLogsWhyNot) {
  folder.write("1.png", "no picture");
  QImage picture(10, 10, QImage::Format_RGB32);
  picture.fill(Qt::red);
  ASSERT_TRUE(picture.save(QString::fromStdString((folder.path() / "2.png").string())));
  const MapCard card(options(""));
  const auto viewers = [&] {
    std::vector<std::string> titles;
    for (const QWidget* window : QApplication::topLevelWidgets()) {
      if (dynamic_cast<const MapViewer*>(window)) titles.push_back(window->windowTitle().toStdString());
    }
    return titles;
  };
  const CapturedLog log;
  press(card, 0, "開啟");
  EXPECT_THAT(log.messages(), ElementsAre("開啟地圖失敗：甲"));
  EXPECT_THAT(viewers(), IsEmpty());
  press(card, 1, "開啟");
  EXPECT_THAT(viewers(), ElementsAre("乙"));
}

}  // namespace
}  // namespace corvane
