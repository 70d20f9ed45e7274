#include "gui/spell/spell_panel.h"

#include <gmock/gmock.h>

#include <QApplication>

#include "gui/gui_application.h"

namespace corvane {
namespace {

using testing::ElementsAre;

class SpellPanelTest : public testing::Test {
 protected:
  void SetUp() override {
    panel_.bind({.choose_profile =
                     [this](const std::string& name) {
                       reported_ = {"choose", name};
                     },
                 .add_profile =
                     [this](const std::string& name, const std::string& keys) {
                       reported_ = {"add", name, keys};
                     },
                 .save_profile =
                     [this](const std::string& chosen, const std::string& name, const std::string& keys) {
                       reported_ = {"save", chosen, name, keys};
                     },
                 .delete_profile =
                     [this](const std::string& chosen) {
                       reported_ = {"delete", chosen};
                     },
                 .cast = [this] { reported_ = {"cast"}; },
                 .stop = [this] { reported_ = {"stop"}; }});
    panel_.show_profiles({"A", "b", "B"}, "B", "F2 對自己施法");
    panel_.show({info("待命")});
    panel_.show();
    QApplication::processEvents();
  }
  QPushButton* button(const QString& text) {
    for (auto* candidate : panel_.findChildren<QPushButton*>()) {
      if (candidate->text() == text) return candidate;
    }
    throw std::runtime_error("no button " + text.toStdString());
  }
  std::vector<std::string> usable() {
    std::vector<std::string> texts;
    for (auto* candidate : panel_.findChildren<QPushButton*>()) {
      if (candidate->isEnabled()) texts.push_back(candidate->text().toStdString());
    }
    return texts;
  }

  const GuiApplication application_;
  std::vector<std::string> reported_;
  SpellPanel panel_;
};

TEST_F(SpellPanelTest, ReportsWhatThePlayerAsksFor) {
  EXPECT_TRUE(reported_.empty());  // what the program shows is no choice of the player's
  auto* profile = panel_.findChild<QComboBox*>();
  EXPECT_EQ(profile->currentText(), "B");
  profile->setCurrentIndex(1);
  emit profile->activated(1);
  EXPECT_THAT(reported_, ElementsAre("choose", "b"));

  const auto entries = panel_.findChildren<QLineEdit*>();
  EXPECT_EQ(entries.at(0)->text(), "B");
  entries.at(0)->setText("C");
  button("新增")->click();
  EXPECT_THAT(reported_, ElementsAre("add", "C", "F2 對自己施法"));
  button("儲存")->click();
  EXPECT_THAT(reported_, ElementsAre("save", "b", "C", "F2 對自己施法"));
  button("刪除")->click();
  EXPECT_THAT(reported_, ElementsAre("delete", "b"));
  button("施放目前方案")->click();
  EXPECT_THAT(reported_, ElementsAre("cast"));
}

TEST_F(SpellPanelTest, LeavesNothingButTheStopToARun) {
  panel_.show({warning("自動施法中"), true});
  QApplication::processEvents();
  EXPECT_THAT(usable(), ElementsAre("取消施法"));
  for (auto* entry : panel_.findChildren<QLineEdit*>()) EXPECT_FALSE(entry->isEnabled());
  EXPECT_FALSE(panel_.findChild<QComboBox*>()->isEnabled());
  button("取消施法")->click();
  EXPECT_THAT(reported_, ElementsAre("stop"));

  panel_.show({success("自動施法完成")});
  QApplication::processEvents();
  EXPECT_THAT(usable(), ElementsAre("新增", "儲存", "刪除", "施放目前方案"));
}

}  // namespace
}  // namespace corvane
