#include "spare/gui/hunt_panel.h"

#include <gmock/gmock.h>

#include "gui/gui_application.h"
#include "settings/lenient_values.h"
#include "spare/gui/dark_palette.h"
#include "spare/gui/hp_trigger_card.h"
#include "spare/gui/tuning_panel.h"
#include "tests/gui/controls.h"
#include "tests/gui/player.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing_support::button;
using testing_support::captioned;
using testing_support::choose;
using testing_support::settle;
using testing_support::shows;

TEST(HpAlarm, BlinksWhileHpIsLow) {
  HpAlarm alarm;
  const auto looks = [&](std::initializer_list<std::optional<double>> readings) {
    std::vector<HpLook> seen;
    for (const auto reading : readings) seen.push_back(alarm.look(reading, 50));
    return seen;
  };
  EXPECT_THAT(looks({0.5, 0.1, -1.0, 0.51, 0.2, {}, 0.2}),
              ElementsAre(HpLook::Danger, HpLook::Warning, HpLook::Danger, HpLook::Safe, HpLook::Danger,
                          HpLook::Unknown, HpLook::Danger));
}

TEST(HuntPanelRules, ColorsTellWhatNeedsACare) {
  EXPECT_EQ(hunt_state_color(false, "HEALING"), TextColor::Muted);
  EXPECT_EQ(hunt_state_color(true, "HEALING"), TextColor::Warning);
  EXPECT_EQ(hunt_state_color(true, "healing"), TextColor::Info);
  EXPECT_EQ(hunt_state_color(true, "LOOTING"), TextColor::Success);
  for (const auto& [percent, color] : std::vector<std::pair<double, TextColor>>{{14.9, TextColor::Danger},
                                                                                {15, TextColor::Warning},
                                                                                {24.9, TextColor::Warning},
                                                                                {25, TextColor::Muted}}) {
    EXPECT_EQ(hp_threshold_hint(percent).color, color) << percent;
  }
}

class HuntWidgetsTest : public testing::Test {
 protected:
  const GuiApplication application;
  std::vector<std::pair<std::string, std::string>> reported;
  const SettingReport report = [this](std::string_view key, const ConfigValue& value) {
    reported.emplace_back(key, read_text(value));
  };
};

TEST_F(HuntWidgetsTest, ATuningSliderReportsTheValueThatItShows) {
  const TuningPanel panel({{"input.test_sequence_step_delay_sec", 0.35}, {"timing.heal_wait", 9}}, report);
  auto& pace = *captioned<QSlider>(panel, "自動施法間隔 (秒)");
  EXPECT_TRUE(shows(panel, "0.35"));
  EXPECT_TRUE(shows(panel, "9.0")) << "out of the slider's reach";
  EXPECT_THAT(reported, IsEmpty());
  pace.setValue(pace.value() + 1);
  captioned<QSlider>(panel, "延遲最小 (秒)")->setValue(29);
  captioned<QSlider>(panel, "鎖定重抓半徑 (px)")->setValue(54);
  button(panel, "▶ 展開設定")->click();
  button(panel, "▼ 收合設定")->click();
  EXPECT_TRUE(pace.parentWidget()->isHidden());
  EXPECT_THAT(reported,
              ElementsAre(Pair("input.test_sequence_step_delay_sec", "0.4"), Pair("input.delay_min", "0.3"),
                          Pair("thresholds.target_reacquire_radius", "300.0")));
}

TEST_F(HuntWidgetsTest, TheTwoHpTriggersNeverShareAKey) {
  const HpTriggerCard card({{"thresholds.hp_potion", 0.375}}, report);
  auto* heal = captioned<QComboBox>(card, "補血");
  EXPECT_TRUE(shows(card, "37%"));
  choose(heal, "F7");
  EXPECT_EQ(heal->currentText(), "F5");
  EXPECT_TRUE(shows(card, "補血鍵不可與低血額外鍵相同。"));
  EXPECT_THAT(reported, IsEmpty());
  choose(heal, "F8");
  choose(captioned<QComboBox>(card, "瞬移逃生"), "F8");
  EXPECT_TRUE(shows(card, "低血額外鍵不可與補血鍵相同。"));
  captioned<QSlider>(card, "補血門檻")->setValue(10);
  EXPECT_TRUE(shows(card, "HP 低於此值補血（危險：低於 15% 容易來不及）"));
  captioned<QSlider>(card, "瞬移逃生門檻")->setValue(20);
  EXPECT_THAT(reported, ElementsAre(Pair("hotkeys.hp_potion", "f8"), Pair("thresholds.hp_potion", "0.1"),
                                    Pair("thresholds.hp_low_action", "0.2")));
}

TEST_F(HuntWidgetsTest, ShowsHowTheHuntGoesAndKeepsItsModeMeanwhile) {
  int starts = 0;
  HuntPanel panel({{"thresholds.hp_potion", 0.3}}, report, {.start = [&] { ++starts; }});
  panel.show_hunt_mode("FULL");
  panel.show_detection_method("template");
  panel.show_hp(0.25, {5, 20});
  panel.show_mp(1.2);
  panel.show_state(" ATTACKING ");
  settle();
  EXPECT_EQ(panel.hunt_mode(), "full");
  EXPECT_EQ(panel.detection_method(), "auto");
  EXPECT_TRUE(shows(panel, "5/20，25%"));
  const auto& hp = *captioned<QProgressBar>(panel, "HP");
  EXPECT_EQ(hp.palette().color(QPalette::Highlight), QColor(to_qt(theme::HP_DANGER.bar)));
  EXPECT_EQ(captioned<QProgressBar>(panel, "MP")->value(), 100);

  button(panel, "開始")->click();
  EXPECT_EQ(starts, 1);
  EXPECT_TRUE(shows(panel, "執行中") && shows(panel, "ATTACKING"));
  QAbstractButton& full = *panel.findChild<QCheckBox*>();
  EXPECT_FALSE(full.isEnabled());
  choose(captioned<QComboBox>(panel, "偵測方式"), "YOLO");
  button(panel, "停止")->click();
  full.click();
  EXPECT_THAT(reported, ElementsAre(Pair("detection.method", "yolo"), Pair("hunt_mode", "heal_only")));
}

}  // namespace
}  // namespace corvane
