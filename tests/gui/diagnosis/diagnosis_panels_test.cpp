#include <gtest/gtest.h>

#include <stdexcept>

#include "gui/diagnosis/key_test_panel.h"
#include "gui/diagnosis/readiness_panel.h"
#include "gui/gui_application.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"
#include "tests/support/captured_log.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing_support::button;
using testing_support::captioned;
using testing_support::colored_status;
using testing_support::in_color;
using testing_support::settle;

TEST(ReadinessPanel, EveryButtonSaysWhatItDoesAndHowItFailed) {
  const GuiApplication application;
  struct {
    const char* caption;
    std::function<void()> ReadinessCard::Actions::*action;
    std::string busy, failure, unbound;
  } const cases[] = {
      {"重新診斷", &ReadinessCard::Actions::diagnose, in_color("診斷中", TextColor::Warning),
       in_color("診斷失敗", TextColor::Danger), in_color("未綁定診斷 callback", TextColor::Danger)},
      {"安裝高相容輸入模式", &ReadinessCard::Actions::install_interception,
       in_color("安裝中", TextColor::Info), in_color("安裝失敗", TextColor::Danger),
       in_color("未綁定安裝 callback", TextColor::Danger)},
      {"執行修復", &ReadinessCard::Actions::repair, in_color("修復中", TextColor::Warning),
       in_color("修復失敗", TextColor::Danger), in_color("未綁定修復 callback", TextColor::Danger)}};
  for (const auto& expected : cases) {
    const testing_support::CapturedLog log;
    ReadinessPanel card;
    QAbstractButton& pressed = *button(card, expected.caption);
    pressed.click();
    EXPECT_EQ(colored_status(card), expected.unbound);

    ReadinessCard::Actions actions;
    std::string during;
    actions.*expected.action = [&] { during = colored_status(card); };
    card.bind(actions);
    pressed.click();
    EXPECT_EQ(during, expected.busy);

    actions.*expected.action = [] { throw std::runtime_error("broken"); };
    card.bind(actions);
    pressed.click();
    EXPECT_EQ(colored_status(card), expected.failure);
    EXPECT_EQ(log.messages().size(), 1u);
  }
}

TEST(ReadinessPanel, LocksItsButtonsDuringARepairAndOffersTheDriverOnlyWhereItIsUsed) {
  const GuiApplication application;
  ReadinessPanel card;
  QAbstractButton& install = *button(card, "安裝高相容輸入模式");
  for (const bool repairing : {true, false}) {
    card.show({.status = info("請重新開機"), .repairing = repairing});
    settle();
    EXPECT_EQ(button(card, "重新診斷")->isEnabled(), !repairing);
    EXPECT_EQ(install.isEnabled(), !repairing);
    EXPECT_EQ(button(card, "執行修復")->isEnabled(), !repairing);
    EXPECT_EQ(colored_status(card), in_color("請重新開機", repairing ? TextColor::Warning : TextColor::Info));
  }
  for (const auto backend : {InputBackend::SendInput, InputBackend::Interception, InputBackend::Vhf}) {
    card.show({.backend = backend});
    settle();
    EXPECT_EQ(install.isHidden(), backend != InputBackend::Interception);
  }
}

TEST(KeyTestPanel, HandsOverTheKeyAndAHoldThatCanBeRead) {
  const GuiApplication application;
  KeyTestPanel card;
  std::vector<std::pair<std::string, std::chrono::milliseconds>> started;
  card.bind({.diagnose = [&](const std::string& key, auto hold) { started.emplace_back(key, hold); }});
  button(card, "開始診斷")->click();
  captioned<QComboBox>(card, "測試按鍵")->setCurrentText("F12");
  for (const char* hold : {" 150 ", "１５０", "-5", "1.5", ""}) {
    captioned<QLineEdit>(card, "hold(ms)")->setText(hold);
    button(card, "開始診斷")->click();
  }
  const std::vector<std::pair<std::string, std::chrono::milliseconds>> expected = {
      {"f5", 200ms}, {"f12", 150ms}, {"f12", 150ms}, {"f12", -5ms}, {"f12", 200ms}, {"f12", 200ms}};
  EXPECT_EQ(started, expected);

  card.show({success("完成 — 0/4 種方法成功送出"), true});
  settle();
  EXPECT_EQ(colored_status(card), in_color("完成 — 0/4 種方法成功送出", TextColor::Success));
  EXPECT_FALSE(button(card, "開始診斷")->isEnabled());
}

}  // namespace
}  // namespace corvane
