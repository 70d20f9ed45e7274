#include "gui/points/points_panel.h"

#include <gmock/gmock.h>

#include "gui/gui_application.h"
#include "gui/panel/control_panel.h"
#include "gui/panel/diagnostics_page.h"
#include "gui/panel/memory_page.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::button;
using testing_support::captioned;
using testing_support::colored_status;
using testing_support::in_color;
using testing_support::settle;

struct PointsPanelTest : testing::Test {
  const GuiApplication application;
  std::vector<bool> clicking;
  PointsPanel card{[this](bool on) { clicking.push_back(on); }};
  QComboBox& choice = *captioned<QComboBox>(card, "座標清單");
  QLineEdit& name = *captioned<QLineEdit>(card, "名稱");
  QLineEdit& x = *captioned<QLineEdit>(card, "X");
  QLineEdit& y = *captioned<QLineEdit>(card, "Y");
};

TEST_F(PointsPanelTest, HandsOverAnEditThatCanBeRead) {
  std::vector<std::pair<std::string, SavedPoint>> updates;
  PointsCard::Actions actions;
  actions.update = [&](const std::string& old, const SavedPoint& point) { updates.emplace_back(old, point); };
  card.bind(actions);
  for (const char* needs_point : {"左鍵點擊", "套用", "更新", "刪除"}) {
    button(card, needs_point)->click();
    EXPECT_EQ(colored_status(card), in_color("請先選擇清單座標", TextColor::Info));
  }
  card.show_points({{"001", {3, 4, true}}, {"Gate", {-5, 6, false}}}, "Gate");
  settle();
  EXPECT_EQ(choice.currentText(), "Gate");
  EXPECT_EQ(x.text(), "-5");

  name.setText(" 　");
  button(card, "更新")->click();
  EXPECT_EQ(colored_status(card), in_color("請先輸入座標名稱", TextColor::Info));
  name.setText(" 城門 ");
  for (const char* unreadable : {"", "1.5", "1e3", "abc", "99999999999"}) {
    x.setText(unreadable);
    button(card, "更新")->click();
    EXPECT_EQ(colored_status(card), in_color("座標格式錯誤", TextColor::Info)) << unreadable;
  }
  x.setText(" -７ ");
  y.setText("1_000");
  button(card, "更新")->click();
  EXPECT_THAT(updates, ElementsAre(std::pair("Gate", SavedPoint{"城門", {-7, 1000, false}})));
}

TEST_F(PointsPanelTest, ShowsAPointsValuesWhenItIsChosen) {
  card.show_points({{"001", {3, 4, true}}, {"002", {5, 6, false}}}, "gone");
  card.show_current({120, 45, true});
  settle();
  EXPECT_TRUE(testing_support::shows(card, "固定座標：(120, 45) [相對遊戲視窗]"));
  EXPECT_EQ(choice.currentText(), "001");
  EXPECT_EQ(x.text(), "120");
  testing_support::choose(&choice, "002");
  EXPECT_EQ((std::vector{name.text(), x.text(), y.text()}), (std::vector<QString>{"002", "5", "6"}));
  card.show_current({});
  card.show_points({}, "");
  settle();
  EXPECT_TRUE(testing_support::shows(card, "固定座標：未設定"));
  EXPECT_EQ((std::vector{choice.currentText(), name.text(), x.text()}), std::vector<QString>(3));
}

TEST_F(PointsPanelTest, LocksWhatWouldGetInTheWay) {
  const auto enabled = [&] {
    return std::pair(button(card, "左鍵點擊")->isEnabled() && choice.isEnabled() && x.isEnabled(),
                     button(card, "擷取目前滑鼠座標(3秒)")->isEnabled());
  };
  card.show({warning("點擊中"), true});
  settle();
  EXPECT_EQ(enabled(), std::pair(false, true));
  card.set_locked(true);
  card.show({info("已點擊")});
  settle();
  EXPECT_EQ(enabled(), std::pair(false, false));
  card.show_capturing(true);
  settle();
  card.set_locked(false);
  EXPECT_EQ(enabled(), std::pair(true, false));
  EXPECT_THAT(clicking, ElementsAre(true, false));
}

TEST(PointsPanelInItsWindow, KeepsAOneClickRunAndAClickApart) {
  const GuiApplication application;
  ControlPanel gui{PanelOptions{}};
  const QAbstractButton& click = *button(gui.diagnostics_page().points_panel(), "左鍵點擊");
  const QAbstractButton& choose_points = *button(gui.memory_page(), "勾選座標");
  const auto usable = [&] {
    settle();
    return std::pair(click.isEnabled(), choose_points.isEnabled());
  };
  gui.memory_page().one_click_card().show({warning("執行中"), true});
  EXPECT_EQ(usable(), std::pair(false, false));
  gui.memory_page().one_click_card().show({info("一鍵記憶完成")});
  EXPECT_EQ(usable(), std::pair(true, true));
  gui.diagnostics_page().points_panel().show({warning("點擊中"), true});
  EXPECT_EQ(usable(), std::pair(false, false));
  gui.diagnostics_page().points_panel().show({info("已點擊")});
  EXPECT_EQ(usable(), std::pair(true, true));
}

}  // namespace
}  // namespace corvane
