#include "gui/panel/trade_page.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QClipboard>
#include <QLineEdit>
#include <QToolTip>
#include <limits>

#include "gui/gui_application.h"
#include "tests/gui/controls.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing_support::button;
using testing_support::captioned;
using testing_support::choose;
using testing_support::shows;

class TradePageTest : public testing::Test {
 protected:
  void SetUp() override {
    page_.auto_type_card().bind(
        {.start =
             [this](const std::string& text, double interval) {
               calls_.push_back("start " + text);
               interval_ = interval;
             },
         .stop = [this] { calls_.emplace_back("stop"); },
         .apply_template = [this](const std::string& name) { calls_.push_back("apply " + name); },
         .add_template = [this](const ChatTemplate& t) { calls_.push_back("add " + t.name + "=" + t.text); },
         .update_template =
             [this](const std::string& name, const ChatTemplate& t) {
               calls_.push_back("update " + name + " " + t.name + "=" + t.text);
             },
         .delete_template = [this](const std::string& name) { calls_.push_back("delete " + name); }});
    page_.quick_phrase_card().bind(
        {.send = [this](const std::string& phrase) { calls_.push_back("send " + phrase); }});
    page_.show();
    QApplication::processEvents();
  }
  void fill() {
    page_.auto_type_card().show_templates(ChatTemplates({{"甲", "一"}, {"乙", "二\n三"}}, "乙"));
    QApplication::processEvents();
  }
  QLineEdit* entry(const char* caption) { return captioned<QLineEdit>(page_, caption); }

  const GuiApplication application_;
  TradePage page_;
  std::vector<std::string> calls_;
  double interval_ = 0;
};

TEST_F(TradePageTest, ATextKeepsItsLinesInTheEntry) {
  fill();
  button(page_, "開始自動打字")->click();
  QApplication::clipboard()->setText("四\n五");
  page_.auto_type_card().show({muted("已停止")});
  QApplication::processEvents();
  entry("文字內容")->selectAll();
  entry("文字內容")->paste();
  button(page_, "開始自動打字")->click();
  EXPECT_THAT(calls_, ElementsAre("start 二\n三", "start 四\n五"));
}

TEST_F(TradePageTest, ATooltipHasALineForEachSentence) {
  const auto height_of_tooltip = [&](const QString& text) {
    entry("文字內容")->setText(text);
    QToolTip::showText({}, entry("文字內容")->toolTip());
    for (const QWidget* window : QApplication::topLevelWidgets()) {
      if (window->inherits("QTipLabel")) return window->height();
    }
    return 0;
  };
  const int one = height_of_tooltip("一");
  const int two = height_of_tooltip("一\n二");
  EXPECT_GT(one, 0);
  EXPECT_GT(two, one);
  EXPECT_EQ(height_of_tooltip("加速3次\\f21300 通體各\\f3500 歡迎密我"), one);
  EXPECT_EQ(height_of_tooltip("加速3次\\f21300 通體各\\f3500 歡迎密我\n<b>二"), two);
  EXPECT_GT(height_of_tooltip(QString("很長").repeated(200)), two);
}

TEST_F(TradePageTest, APhraseIsOneLineWithoutTabs) {
  QApplication::clipboard()->setText("三\r\n四\t五");
  QLineEdit& phrase = *entry("1.");
  phrase.setText("一二");
  phrase.setCursorPosition(1);
  phrase.paste();
  phrase.insert("六");
  EXPECT_EQ(phrase.text(), "一三 四 五六二");
}

TEST_F(TradePageTest, ANameIsGivenOnce) {
  entry("模板名稱（新增/改名）")->setText("丙");
  fill();
  EXPECT_EQ(entry("模板名稱（新增/改名）")->text(), "丙");  // a template was only chosen
  entry("模板名稱（新增/改名）")->setText("乙");
  fill();
  EXPECT_EQ(entry("模板名稱（新增/改名）")->text(), "");
}

TEST_F(TradePageTest, TheIntervalShowsWhatItCountsAs) {
  fill();
  const struct {
    const char* typed;
    double seconds;
    const char* shown;
  } cases[] = {{"abc", 2, "2"},        {"", 2, "2"},
               {"0.05", 0.2, "0.2"},   {"-5", 0.2, "0.2"},
               {" 7.5　", 7.5, "7.5"}, {"１２", 12, "12"},
               {"8.0", 8, "8"},        {"12.345678", 12.345678, "12.3457"},
               {"nan", 0.2, "0.2"},    {"inf", std::numeric_limits<double>::infinity(), "inf"}};
  for (const auto& c : cases) {
    entry("間隔(秒)")->setText(c.typed);
    button(page_, "開始自動打字")->click();
    EXPECT_EQ(interval_, c.seconds) << c.typed;
    EXPECT_EQ(entry("間隔(秒)")->text(), c.shown);
    page_.auto_type_card().show({muted("已停止")});
    QApplication::processEvents();
  }
}

TEST_F(TradePageTest, WhatIsMissingIsAskedForAndNothingIsCalled) {
  const auto asks = [&](const char* pressed, const char* hint) {
    button(page_, pressed)->click();
    EXPECT_TRUE(shows(page_, hint)) << pressed;
  };
  asks("開始自動打字", "請先輸入文字");
  asks("新增", "請先輸入模板名稱");
  entry("模板名稱（新增/改名）")->setText("丙");
  asks("新增", "請先輸入模板內容");
  asks("更新", "請先選擇模板");
  asks("刪除", "請先選擇模板");
  asks("送出", "請先輸入話術內容");
  EXPECT_THAT(calls_, IsEmpty());
  EXPECT_FALSE(button(page_, "停止")->isEnabled());
}

TEST_F(TradePageTest, EditsNameTheChosenTemplate) {
  fill();
  EXPECT_THAT(calls_, IsEmpty());
  button(page_, "更新")->click();
  entry("模板名稱（新增/改名）")->setText(" 丙 ");
  button(page_, "更新")->click();
  button(page_, "新增")->click();
  button(page_, "刪除")->click();
  choose(captioned<QComboBox>(page_, "模板"), "乙");  // the same one again brings its text back
  EXPECT_THAT(calls_, ElementsAre("update 乙 乙=二\n三", "update 乙 丙=二\n三", "add 丙=二\n三", "delete 乙",
                                  "apply 乙"));
}

TEST_F(TradePageTest, OnlyThePhrasesStayOpenWhileItTypes) {
  fill();
  page_.quick_phrase_card().show_phrases({"一", "二", "三", "四"});
  page_.auto_type_card().show({warning("自動說話中：2 句，基準 8.00s"), true});
  QApplication::processEvents();
  for (const char* locked : {"開始自動打字", "新增", "更新", "刪除"}) {
    EXPECT_FALSE(button(page_, locked)->isEnabled()) << locked;
  }
  EXPECT_FALSE(entry("文字內容")->isEnabled());
  button(page_, "停止")->click();
  button(page_, "送出")->click();
  EXPECT_THAT(calls_, ElementsAre("stop", "send 一"));
  page_.quick_phrase_card().show({info("已送出")});
  QApplication::processEvents();
  EXPECT_TRUE(shows(page_, "已送出"));
  EXPECT_FALSE(button(page_, "開始自動打字")->isEnabled());
}

}  // namespace
}  // namespace corvane
