#include "gui/panel/memory_page.h"

#include <gtest/gtest.h>

#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include "gui/gui_application.h"
#include "gui/memory/one_click_speed_panel.h"
#include "gui/memory/point_dialog.h"
#include "tests/gui/controls.h"

namespace corvane {
namespace {

using testing_support::button;
using testing_support::captioned;
using testing_support::choose;
using testing_support::shows;

class MemoryPageTest : public testing::Test {
 protected:
  void SetUp() override {
    page_.show();
    QApplication::processEvents();
  }
  QComboBox* choice(const QString& caption) { return captioned<QComboBox>(page_, caption); }
  void fill_points() {
    page_.one_click_card().show_profiles({"通用", "騎士"}, "通用");
    page_.one_click_card().show_points({"001 甲", "002 乙", "003 丙"}, "通用");
    QApplication::processEvents();
  }

  const GuiApplication application_;
  MemoryPage page_;
};

TEST_F(MemoryPageTest, ComposesTheCommandOfAReferenceLocationAndLocksWhileItGoesOut) {
  std::string sent;
  page_.remember_card().bind({[&](const std::string& command) { sent = command; }});
  choose(choice("參考地點"), "正義神殿");
  EXPECT_TRUE(shows(page_, R"(/記憶 \f4正義神殿)"));
  EXPECT_TRUE(shows(page_, "參考顏色：紫色（神殿區域）"));

  button(page_, "送出一次")->click();
  EXPECT_EQ(sent, R"(/記憶 \f4正義神殿)");
  EXPECT_TRUE(shows(page_, "送出中"));
  EXPECT_FALSE(button(page_, "送出一次")->isEnabled());
  EXPECT_FALSE(button(page_, "開始")->isEnabled());

  page_.remember_card().show({info("已送出")});
  QApplication::processEvents();
  EXPECT_TRUE(shows(page_, "已送出"));
  EXPECT_TRUE(button(page_, "送出一次")->isEnabled());

  button(page_, "查詢快速記憶地點")->click();
  EXPECT_EQ(sent, "/記憶");
}

TEST_F(MemoryPageTest, NothingIsSentWithoutANameOrAnAction) {
  captioned<QLineEdit>(page_, "地點名稱")->setText("　 ");
  button(page_, "送出一次")->click();
  EXPECT_TRUE(shows(page_, "請先輸入地點名稱"));
  captioned<QLineEdit>(page_, "地點名稱")->setText("甲");
  button(page_, "送出一次")->click();
  EXPECT_TRUE(shows(page_, "未綁定送出 callback"));
  EXPECT_TRUE(button(page_, "送出一次")->isEnabled());
}

TEST_F(MemoryPageTest, AnActionThatThrowsLeavesTheCardsUsable) {
  page_.remember_card().bind({[](const std::string&) { throw std::runtime_error("broken"); }});
  page_.one_click_card().bind({.load_points = {},
                               .start = [](const OneClickStart&) { throw std::runtime_error("broken"); },
                               .stop = {}});
  fill_points();
  button(page_, "查詢快速記憶地點")->click();
  EXPECT_TRUE(shows(page_, "送出失敗"));
  button(page_, "開始")->click();
  EXPECT_TRUE(shows(page_, "啟動失敗"));
  EXPECT_TRUE(button(page_, "開始")->isEnabled());
  EXPECT_FALSE(button(page_, "停止")->isEnabled());
}

TEST_F(MemoryPageTest, RunsTheTickedLocationsAndRemembersThemForTheProfile) {
  OneClickStart started;
  page_.one_click_card().bind(
      {.load_points = {}, .start = [&](const OneClickStart& start) { started = start; }, .stop = {}});
  fill_points();
  EXPECT_TRUE(shows(page_, "已勾選：3/3"));

  button(page_, "勾選座標")->click();
  auto* dialog = page_.findChild<QDialog*>();
  ASSERT_NE(dialog, nullptr);
  dialog->findChildren<QCheckBox*>().at(0)->setChecked(false);
  button(*dialog, "套用")->click();
  EXPECT_TRUE(shows(page_, "已勾選：2/3"));
  EXPECT_TRUE(shows(page_, "已更新勾選：2/3"));
  EXPECT_EQ(choice("起始筆")->currentText(), "002 乙");

  page_.one_click_card().show_points({"001 其他"}, "騎士");
  fill_points();
  EXPECT_TRUE(shows(page_, "已勾選：2/3"));
  choose(choice("起始筆"), "003 丙");
  button(page_, "開始")->click();
  EXPECT_EQ(started.start_index, 3);
  EXPECT_EQ(started.selected_indices, (std::set<int>{2, 3}));
  EXPECT_TRUE(button(page_, "停止")->isEnabled());
  EXPECT_FALSE(button(page_, "送出一次")->isEnabled());

  page_.one_click_card().show_progress(3, 3, "丙", "記憶中");
  page_.one_click_card().show({info("一鍵記憶完成")});
  QApplication::processEvents();
  EXPECT_TRUE(shows(page_, "目前：3/3 - 丙（記憶中）"));
  EXPECT_FALSE(button(page_, "停止")->isEnabled());
  EXPECT_TRUE(button(page_, "送出一次")->isEnabled());
}

TEST_F(MemoryPageTest, NewTicksForgetTheLastRunAndNoneAreAskedFor) {
  fill_points();
  page_.one_click_card().show_progress(3, 3, "丙", "完成");
  QApplication::processEvents();
  button(page_, "勾選座標")->click();
  auto* dialog = page_.findChild<QDialog*>();
  button(*dialog, "全不選")->click();
  button(*dialog, "套用")->click();
  EXPECT_TRUE(shows(page_, "目前：0/3"));
  button(page_, "開始")->click();
  EXPECT_TRUE(shows(page_, "請先勾選至少一筆座標"));
}

TEST_F(MemoryPageTest, OnlyThePlayersChoiceLoadsAProfile) {
  std::vector<std::string> loaded;
  page_.one_click_card().bind(
      {.load_points = [&](const std::string& label) { loaded.push_back(label); }, .start = {}, .stop = {}});
  fill_points();
  EXPECT_TRUE(loaded.empty());
  choose(choice("話卷版本"), "騎士");
  EXPECT_EQ(loaded, std::vector<std::string>{"騎士"});
}

TEST_F(MemoryPageTest, TheSpeedIsHeldInBoundsAndAnUnsavedOneSaysSo) {
  bool file_kept = true;
  ConfigValue reported;
  OneClickSpeedPanel panel;
  panel.bind({[&](const ConfigValue& value) {
    reported = value;
    return file_kept;
  }});
  panel.show_interval(1000);
  QApplication::processEvents();
  EXPECT_TRUE(shows(panel, "目前間隔：1000 ms"));
  const auto apply = [&](const char* text) {
    captioned<QLineEdit>(panel, "間隔(ms)")->setText(text);
    button(panel, "套用速度")->click();
  };
  apply(" 50 ");
  EXPECT_EQ(reported, ConfigValue(100));
  EXPECT_TRUE(shows(panel, "已套用：100 ms"));
  apply("1500.0");
  EXPECT_TRUE(shows(panel, "套用失敗：速度需為整數（ms）"));
  apply("");
  EXPECT_TRUE(shows(panel, "套用失敗：請輸入速度（ms）"));
  file_kept = false;
  apply("9000");
  EXPECT_TRUE(shows(panel, "已套用：5000 ms（僅本次有效）"));
}

TEST(PointDialog, OpensBelowItsParentAndStaysOnTheScreen) {
  const struct {
    QRect parent;
    QSize screen;
    QRect dialog;
  } cases[] = {
      {{100, 50, 600, 400}, {1920, 1080}, {100, 450, 600, 400}},
      {{1500, 700, 600, 400}, {1920, 1080}, {1320, 680, 600, 400}},
      {{0, 0, 1280, 900}, {1024, 768}, {0, 0, 1280, 900}},
      {{-50, 50, 600, 400}, {0, 0}, {-50, 450, 600, 400}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(resolve_one_click_selection_dialog_geometry(c.parent, c.screen), c.dialog);
  }
}

}  // namespace
}  // namespace corvane
