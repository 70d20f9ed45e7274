#include <gmock/gmock.h>

#include <QRadioButton>

#include "gui/gui_application.h"
#include "gui/panel/hotkey_editor.h"
#include "gui/panel/tools_page.h"
#include "settings/lenient_values.h"
#include "spare/gui/hunt_settings.h"
#include "tests/gui/controls.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::Pair;
using testing_support::button;
using testing_support::captioned;
using testing_support::choose;
using testing_support::shows;

TEST(WindowSettings, HoldsEachChoiceWithinItsTable) {
  EXPECT_EQ(normalize_hunt_mode("FULL"), "full");
  EXPECT_EQ(normalize_hunt_mode(" full"), "heal_only");
  EXPECT_EQ(normalize_detection_method("Motion_Name"), "motion_name");
  EXPECT_EQ(normalize_detection_method("template"), "auto");
  EXPECT_EQ(normalize_pointer_hotkey_mode(0), "auto_click");
  EXPECT_EQ(normalize_pointer_hotkey_mode("Mouse_Hold"), "mouse_hold");
  struct {
    ConfigValue key;
    const char* fallback;
    const char* hotkey;
    const char* low_hp;
  } const cases[] = {{" PgUp ", "end", "pageup", "f7"},   {"PAGE_DOWN", "", "pagedown", "f7"},
                     {"", "pagedown", "pagedown", "f7"},  {"insert", "pgup", "home", "f7"},
                     {" F10 ", "end", "end", "f10"},      {"f4", "f9", "home", "f9"},
                     {ConfigValue(), "F 5", "home", "f7"}};
  for (const auto& [key, fallback, hotkey, low_hp] : cases) {
    EXPECT_EQ(normalize_hotkey_key(key, fallback), hotkey) << read_text(key);
    EXPECT_EQ(normalize_low_hp_action_key(key, fallback), low_hp) << read_text(key);
  }
}

TEST(HotkeyEditor, NamesTheKeysThatHaveSeveralActions) {
  using Keys = std::array<std::string, 4>;
  EXPECT_EQ(hotkey_conflicts(Keys{"home", "end", "pageup", "pagedown"}), "");
  EXPECT_EQ(hotkey_conflicts(Keys{"pageup", "pagedown", "pageup", "pagedown"}),
            "熱鍵衝突：PAGEDOWN → 自動練功停止/滑鼠功能停止；PAGEUP → "
            "自動練功開啟/滑鼠功能開啟，請調整避免同鍵多功能。");
}

class ToolsPageTest : public testing::Test {
 protected:
  const GuiApplication application;
  QWidget panel;
  AutoClickControls auto_click{&panel};
  std::vector<std::pair<std::string, std::string>> reported;
  const SettingReport report = [this](std::string_view key, const ConfigValue& value) {
    reported.emplace_back(key, read_text(value));
  };
};

TEST_F(ToolsPageTest, ShowsAndReportsTheHotkeysOfTheSettings) {
  const ToolsPage page(panel, auto_click, report,
                       {{"hotkeys.stop", "PgDn"}, {"hotkeys.pointer_mode", "mouse_hold"}});
  EXPECT_TRUE(shows(page, "熱鍵衝突：PAGEDOWN → 自動練功停止/滑鼠功能停止，請調整避免同鍵多功能。"));
  choose(captioned<QComboBox>(page, "自動練功停止"), "END");
  EXPECT_TRUE(shows(page, "建議避免重複綁定同一按鍵，避免觸發衝突。"));
  EXPECT_TRUE(captioned<QRadioButton>(page, "快捷鍵模式 左鍵按住")->isChecked());
  captioned<QRadioButton>(page, "快捷鍵模式 左鍵連點")->click();
  EXPECT_THAT(reported, ElementsAre(Pair("hotkeys.stop", "end"), Pair("hotkeys.pointer_mode", "auto_click")));
}

TEST_F(ToolsPageTest, ChangesThePanelsOpacityOnly) {
  panel.setWindowOpacity(0.1);
  ToolsPage page(panel, auto_click, report);
  auto* opacity = captioned<QSlider>(page, "視窗透明度");
  EXPECT_NEAR(panel.windowOpacity(), 0.1, 0.01) << "showing it changes nothing";
  opacity->setValue(55);
  EXPECT_NEAR(panel.windowOpacity(), 0.55, 0.01);
  EXPECT_EQ(page.windowOpacity(), 1.0);
  EXPECT_TRUE(shows(page, "0.55"));
  EXPECT_THAT(reported, ElementsAre(Pair("gui.opacity", "0.55")));
}

TEST_F(ToolsPageTest, HoldsNoMouseButton) {
  const ToolsPage page(panel, auto_click, report);
  button(page, "左鍵按住")->click();
  EXPECT_TRUE(shows(page, "左鍵按住：未綁定 callback"));
  EXPECT_TRUE(button(page, "左鍵按住")->isEnabled());
  EXPECT_FALSE(button(page, "放開左鍵")->isEnabled());
}

}  // namespace
}  // namespace corvane
