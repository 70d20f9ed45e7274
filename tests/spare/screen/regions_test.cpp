#include <gmock/gmock.h>

#include "spare/screen/calibration_overlay.h"
#include "spare/screen/text_match.h"
#include "spare/screen/ui_subregions.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;

TEST(BattleLines, DropsLinesThatTheUiShowsToo) {
  const std::pair<const char*, const char*> comparable[] = {
      {" Ab-12 ", "ab12"},        {"ＨＰ：１００", "ｈｐ１００"},
      {"攻擊力 ＋5%", "攻擊力5"}, {"İstanbul", "istanbul"},
      {"½ Ⅻ ②", "½ⅻ②"},           {"!!!", ""}};
  for (const auto& [text, reduced] : comparable) EXPECT_EQ(comparable_text(text), reduced);
  const auto line = [](const char* text) { return OcrLine{text, 1, {}, {}}; };
  const auto kept = lines_not_in_ui({line("HP:50"), line("orc"), line("!")}, {line("hp 50"), line("?")});
  EXPECT_THAT(kept, ElementsAre(Field(&OcrLine::text, "orc"), Field(&OcrLine::text, "!")));
}

TEST(CalibrationOverlay, KeepsLabelsInsideAndShowsSevenLines) {
  const auto overlay = calibration_overlay({{"battle", {30, -10, 9, 9}}, {"x", {0, 0, 0, 5}}},
                                           {"1", "2", "3", "4", "5", "6"}, std::string(100, 'x'));
  ASSERT_EQ(overlay.outlines.size(), 1U);
  EXPECT_EQ(overlay.outlines[0].colour, (OverlayColour{90, 255, 90}));
  EXPECT_EQ(overlay.outlines[0].thickness, 2);
  ASSERT_EQ(overlay.texts.size(), 8U);
  EXPECT_EQ(overlay.texts[0].text, "BATTLE");
  EXPECT_EQ(std::pair(overlay.texts[0].x, overlay.texts[0].baseline), std::pair(34, 16));
  EXPECT_EQ(overlay.texts[7].text, "TXT: " + std::string(90, 'x') + "...");
  EXPECT_EQ(overlay.texts[7].baseline, 144);
}

TEST(UiSubregions, KeepsStoredSubregionsInTheirUnit) {
  const ConfigSequence stored{ConfigMapping{{"name", "custom"}, {"width", 5}, {"height", 5}},
                              ConfigMapping{{"name", "buff區"},
                                            {"left", 0.25},
                                            {"width", 0.5},
                                            {"height", 0.1},
                                            {"use_ratio", true},
                                            {"max_side", 900}},
                              ConfigMapping{{"name", " MPbar "}, {"left", 0}, {"top", 15}, {"height", 7}}};
  const auto entry = [](const char* name, ConfigValue left, ConfigValue top, ConfigValue width,
                        ConfigValue height, bool in_fractions) {
    return ConfigMapping{{"name", name},   {"left", left},     {"top", top},
                         {"width", width}, {"height", height}, {"use_ratio", in_fractions}};
  };
  EXPECT_THAT(store_ui_subregions(stored, {{"HPbar", {-5, 10, 400, 100}}}, {100, 200, 300, 50}),
              ElementsAre(entry("HPbar", 100, 210, 300, 40, false), entry("MPbar", 100, 15, 1, 7, false),
                          entry("buff區", 0.25, 0.0, 0.5, 0.1, true)));
  EXPECT_THAT(store_ui_subregions(stored, {}, {10, 20, 0, 50}), IsEmpty());
}

TEST(UiSubregions, ARegionEntryHoldsWhatLiesInThePicture) {
  const struct {
    PixelRect rect;
    double left, top, width, height;
  } cases[] = {
      {{192, 108, 960, 540}, 0.1, 0.1, 0.5, 0.5},     {{-50, -50, 100, 100}, 0, 0, 0.026, 0.0463},
      {{5000, 0, 10, 10}, 0.9995, 0, 0.0005, 0.0093}, {{100, 100, 0, -5}, 0.0521, 0.0926, 0.0005, 0.0009},
      {{-90, 0, 50, 1080}, 0, 0, 0.0005, 1},          {{60, 12, 100, 100}, 0.0312, 0.0111, 0.0521, 0.0926}};
  for (const auto& [rect, left, top, width, height] : cases) {
    EXPECT_EQ(region_entry(rect, {1920, 1080}),
              (ConfigMapping{
                  {"left", left}, {"top", top}, {"width", width}, {"height", height}, {"use_ratio", true}}))
        << rect.x;
  }
}

}  // namespace
}  // namespace corvane
