#include "gui/clicks/click_panel.h"

#include <gmock/gmock.h>

#include <QAccessible>
#include <QCheckBox>
#include <cmath>
#include <optional>

#include "gui/gui_application.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"

namespace corvane {
namespace {

using testing_support::captioned;
using testing_support::settle;

class ClickPanelTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { application_ = std::make_unique<GuiApplication>(); }
  static void TearDownTestSuite() { application_.reset(); }

  void bind() {
    controls.bind({.start = [this](double interval_sec) { started = interval_sec; },
                   .stop = [this] { started.reset(); }});
  }

  static inline std::unique_ptr<GuiApplication> application_;
  AutoClickControls controls{nullptr};
  ClickPanel panel{controls};
  QCheckBox& clicking = *panel.findChildren<QCheckBox*>().at(0);
  QCheckBox& holding_f4 = *panel.findChildren<QCheckBox*>().at(1);
  QLineEdit& interval = *captioned<QLineEdit>(panel, "間隔(秒)");
  std::optional<double> started;
};

TEST_F(ClickPanelTest, AButtonMendsTheIntervalAndABoxLeavesItAsTyped) {
  bind();
  const struct {
    const char* typed;
    double by_button;
    const char* mended;
    double by_box;
  } cases[] = {{" 1.50 ", 1.5, "1.5", 1.5},
               {"0.01", 0.05, "0.05", 0.01},
               {"abc", 0.2, "0.2", 0.3},
               {"nan", 0.05, "0.05", NAN},
               {"1.0", 1, "1", 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.typed);
    interval.setText(c.typed);
    clicking.click();
    EXPECT_THAT(started.value(), testing::NanSensitiveDoubleEq(c.by_box));
    EXPECT_EQ(interval.text(), c.typed);
    clicking.click();
    EXPECT_FALSE(started);

    controls.start();
    EXPECT_EQ(started, c.by_button);
    EXPECT_EQ(interval.text(), c.mended);
  }
}

TEST_F(ClickPanelTest, EveryViewShowsTheSameWithoutStartingAnything) {
  bind();
  const std::unique_ptr<QLineEdit> other_interval(controls.make_interval_entry());
  const std::unique_ptr<StatusLine> other_status(controls.make_status_line());
  EXPECT_EQ(other_status->status(), "左鍵連點：未啟動");
  controls.show_interval(1.0);
  controls.show({warning("左鍵連點中"), true});
  settle();
  EXPECT_TRUE(clicking.isChecked());
  EXPECT_FALSE(interval.isEnabled() || other_interval->isEnabled());
  EXPECT_EQ(interval.text() + other_interval->text(), "11");
  EXPECT_EQ(other_status->status(), "左鍵連點中");

  controls.show({warning("左鍵連點：已停止")});
  settle();
  EXPECT_FALSE(clicking.isChecked());
  EXPECT_TRUE(interval.isEnabled());
  EXPECT_FALSE(started);
}

TEST_F(ClickPanelTest, AScreenReaderChangesWhatItShows) {
  bind();
  QAccessible::queryAccessibleInterface(&interval)->setText(QAccessible::Value, "0.7");
  const auto toggle = [&] {
    QAccessible::queryAccessibleInterface(&clicking)->actionInterface()->doAction(
        QAccessibleActionInterface::toggleAction());
  };
  toggle();
  EXPECT_EQ(started, 0.7);
  toggle();
  EXPECT_FALSE(started);
}

TEST_F(ClickPanelTest, ABoxWithoutAnActionSaysSoAndStaysEmpty) {
  clicking.click();
  holding_f4.click();
  EXPECT_FALSE(clicking.isChecked() || holding_f4.isChecked());
  std::vector<std::string> shown;
  for (const QLabel* label : panel.findChildren<QLabel*>()) shown.push_back(label->text().toStdString());
  EXPECT_THAT(shown, testing::IsSupersetOf({"左鍵連點：未綁定 callback", "按住 F4：未綁定 callback"}));
}

}  // namespace
}  // namespace corvane
