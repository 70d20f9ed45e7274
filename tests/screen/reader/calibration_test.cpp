#include "screen/reader/calibration.h"

#include <gmock/gmock.h>

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Calibration, TellsRegionsAsFractions) {
  const std::vector<NamedRect> regions{{" Ui ", {0, 0, 1280, 240}},
                                       {"", {64, 192, 1152, 672}},
                                       {"gone", {5, 5, 0, 9}},
                                       {"c", {-80, 60, 100, 100}}};
  const auto lines = calibration_lines({1280, 960}, regions);
  EXPECT_THAT(lines, ElementsAre("UI: left=0.000, top=0.000, width=1.000, height=0.250",
                                 "ROI: left=0.050, top=0.200, width=0.900, height=0.700",
                                 "C: left=-0.062, top=0.062, width=0.078, height=0.104"));
  EXPECT_THAT(calibration_lines({0, 960}, regions), IsEmpty());
  EXPECT_EQ(calibration_text({"", "b", "c"}, "", 10), "ROI 校正：\nb");
  EXPECT_EQ(calibration_text({"a"}, std::string(30, 'x'), 10),
            "ROI 校正：\na\nTXT: " + std::string(24, 'x') + "...");
}

}  // namespace
}  // namespace corvane
