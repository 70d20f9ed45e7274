#include "gui/maps/map_viewer.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QPointer>
#include <QScreen>
#include <QWheelEvent>
#include <QWindow>

#include "gui/gui_application.h"
#include "tests/gui/player.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing_support::eventually;
using testing_support::Player;
using testing_support::settle;
using testing_support::TempFolder;

TEST(MapViewerPlace, IsBelowThePanelOrAsFarUpAsTheScreenAsks) {
  const QRect screen(0, 0, 1920, 1080);
  const struct {
    const char* where;
    QRect panel;
    QRect screen;
    QRect place;
  } cases[] = {
      {"below", {100, 50, 520, 400}, screen, {100, 450, 520, 400}},
      {"no room below", {100, 50, 520, 700}, screen, {100, 380, 520, 700}},
      {"beyond the right edge", {1700, 100, 520, 300}, screen, {1400, 400, 520, 300}},
      {"beyond the left edge", {-30, 100, 520, 300}, screen, {0, 400, 520, 300}},
      {"larger than the screen", {50, 50, 2000, 1200}, screen, {0, 0, 2000, 1200}},
      {"on the second screen", {2000, 900, 520, 300}, {1920, 0, 1920, 1080}, {2000, 780, 520, 300}},
  };
  for (const auto& test : cases) EXPECT_EQ(place_below(test.panel, test.screen), test.place) << test.where;
}

struct MapViewerTest : testing::Test {
  MapViewerTest() {
    panel.resize(400, 300);
    panel.show();
  }
  MapViewer& open(const QImage& picture) {
    const std::string file = (folder.path() / "map.png").string();
    EXPECT_TRUE(picture.save(QString::fromStdString(file)));
    auto* viewer = new MapViewer(panel, "地圖", file);
    viewer->show();
    EXPECT_TRUE(eventually([&] { return viewer->windowHandle()->isExposed(); }));
    settle();
    return *viewer;
  }
  static QImage plain(QSize size) {
    QImage picture(size, QImage::Format_RGB32);
    picture.fill(Qt::white);
    return picture;
  }

  const GuiApplication application;
  const TempFolder folder;
  QWidget panel;
  Player player;
};

TEST_F(MapViewerTest, TheWheelZoomsBetweenItsLimitsAndCentresTheMap) {
  MapViewer& viewer = open(plain({200, 100}));
  EXPECT_EQ(viewer.picture_place(), QRect(100, 100, 200, 100));
  player.point_at(viewer, {10, 10});
  player.wheel_up();
  EXPECT_TRUE(eventually([&] { return viewer.picture_place() == QRect(86, 93, 229, 114); }));
  player.wheel_up(11);
  EXPECT_TRUE(eventually([&] { return viewer.picture_place().size() == QSize(1000, 500); }));
  player.wheel_up();
  player.wheel_down(40);
  EXPECT_TRUE(eventually([&] { return viewer.picture_place() == QRect(190, 145, 20, 10); }));
}

TEST_F(MapViewerTest, ATouchpadZoomsOneStepForEachWholeNotch) {
  MapViewer& viewer = open(plain({100, 100}));
  const auto turn = [&](QPoint angle) {
    QWheelEvent event({5, 5}, viewer.mapToGlobal(QPointF(5, 5)), {}, angle, Qt::NoButton, Qt::NoModifier,
                      Qt::NoScrollPhase, false);
    QApplication::sendEvent(&viewer, &event);
    return viewer.picture_place().width();
  };
  EXPECT_EQ(turn({0, 50}), 100);
  EXPECT_EQ(turn({0, 50}), 100);
  EXPECT_EQ(turn({400, 0}), 100);
  EXPECT_EQ(turn({0, 50}), 114);
  EXPECT_EQ(turn({0, 360}), 132);
  EXPECT_EQ(turn({0, -119}), 132);
  EXPECT_EQ(turn({0, -1}), 114);
}

TEST_F(MapViewerTest, TheLeftButtonDragsUntilTheNextZoomOrResize) {
  MapViewer& viewer = open(plain({100, 100}));
  const QRect centred = viewer.picture_place();
  const auto drag = [&] {
    player.point_at(viewer, {10, 10});
    player.hold_button();
    player.point_at(viewer, {40, 30});
    EXPECT_TRUE(eventually([&] { return viewer.picture_place() == centred.translated(30, 20); }));
    player.release_button();
  };
  drag();
  player.point_at(viewer, {80, 80});
  settle();
  EXPECT_EQ(viewer.picture_place(), centred.translated(30, 20));
  player.wheel_up();
  EXPECT_TRUE(eventually([&] { return viewer.picture_place().center() == centred.center(); }));
  player.wheel_down();
  EXPECT_TRUE(eventually([&] { return viewer.picture_place() == centred; }));
  drag();
  viewer.resize(500, 300);
  EXPECT_TRUE(eventually([&] { return viewer.picture_place() == centred.translated(50, 0); }));
}

TEST_F(MapViewerTest, ThinWallsStayVisibleAtEverySmallSize) {
  QImage map = plain({3000, 3000});
  for (int x = 150; x < map.width(); x += 150) {
    for (int y = 0; y < map.height(); ++y) map.setPixel(x, y, qRgb(0, 0, 0));
  }
  MapViewer& viewer = open(map);
  player.point_at(viewer);
  for (int width = 3000; width > 300; width = viewer.picture_place().width()) {
    player.wheel_down();
    ASSERT_TRUE(eventually([&] { return viewer.picture_place().width() < width; }));
    const QImage seen = viewer.grab().toImage();
    const QRect place = viewer.picture_place();
    const double scale = place.width() / 3000.0;
    int walls = 0;
    for (int x = 150; x < map.width(); x += 150) {
      const int column = place.x() + static_cast<int>((x + 0.5) * scale);
      if (column < 1 || column >= seen.width() - 1) continue;
      ++walls;
      double ink = 0;  // of the wall, however many columns it is spread over
      for (int near = column - 1; near <= column + 1; ++near) ink += 255 - qGray(seen.pixel(near, 150));
      EXPECT_NEAR(ink / (255 * scale), 1, 0.35) << "at " << scale << ", wall " << x;
    }
    EXPECT_GE(walls, 2);
  }
}

TEST_F(MapViewerTest, ABrokenOrMissingPictureOpensNoWindow) {
  const auto windows = QApplication::topLevelWidgets().size();
  ASSERT_TRUE(plain({300, 300}).save(QString::fromStdString((folder.path() / "whole.png").string())));
  const std::string whole = folder.read("whole.png");
  EXPECT_THROW(MapViewer(panel, "", folder.write("half.png", whole.substr(0, whole.size() / 2))),
               std::runtime_error);
  EXPECT_THROW(MapViewer(panel, "", folder.write("text.png", "<html>")), std::runtime_error);
  EXPECT_THROW(MapViewer(panel, "", folder.path() / "none.png"), std::runtime_error);
  EXPECT_THROW(MapViewer(panel, "", folder.path()), std::runtime_error);
  EXPECT_EQ(QApplication::topLevelWidgets().size(), windows);
}

TEST_F(MapViewerTest, IsNotHiddenByAPanelThatStaysOnTopAndLeavesItNoRoom) {
  panel.hide();
  panel.setWindowFlag(Qt::WindowStaysOnTopHint);
  panel.resize(400, panel.screen()->availableGeometry().height() - 100);
  panel.show();
  settle();
  const MapViewer& viewer = open(plain({3000, 3000}));
  ASSERT_TRUE(viewer.frameGeometry().intersects(panel.frameGeometry()));
  const QPoint shared = viewer.mapToGlobal(QPoint(200, 200));
  EXPECT_TRUE(eventually([&] {
    return viewer.screen()->grabWindow(0, shared.x(), shared.y(), 1, 1).toImage().pixelColor(0, 0) ==
           Qt::white;
  }));
}

TEST_F(MapViewerTest, IsGoneOnceItIsClosed) {
  const QPointer<MapViewer> viewer = &open(plain({10, 10}));
  viewer->close();
  EXPECT_TRUE(eventually([&] { return !viewer; }));
}

}  // namespace
}  // namespace corvane
