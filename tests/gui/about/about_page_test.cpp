#include "gui/about/about_page.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QGroupBox>
#include <QLabel>

#include "gui/gui_application.h"
#include "spare/gui/window_texts.h"
#include "tests/gui/player.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::eventually;

struct AboutPageTest : testing::Test {
  std::vector<std::string> texts(const AboutPage& page) {
    std::vector<std::string> seen;
    for (const QLabel* label : page.findChildren<QLabel*>()) {
      if (label->isVisibleTo(&page) && !label->text().isEmpty()) seen.push_back(label->text().toStdString());
    }
    std::sort(seen.begin(), seen.end());
    return seen;
  }

  const GuiApplication application;
};

TEST_F(AboutPageTest, ShowsOnlyWhatThereIsToTell) {
  EXPECT_THAT(texts(AboutPage({})), ElementsAre("• 快速記憶地點", "主要功能", "版本：-"));
  const AboutPage page({.content = {.title = " Corvane ", .features = {{"甲", "  ", " 乙"}}},
                        .version = "0.2.79",
                        .contact_email = "a@b"});
  EXPECT_THAT(texts(page), ElementsAre("Corvane", "• 甲\n• 乙", "主要功能", "版本：0.2.79", "聯絡信箱：a@b"));
}

TEST_F(AboutPageTest, AChangeLeavesTheOtherTextsAlone) {
  AboutPage page({.content = {.title = "Corvane", .features = {{"甲"}}}});
  update_about_page(page, {.features_title = "本版功能", .coming_soon = "地圖"});
  const auto changed = ElementsAre("Corvane", "• 甲", "即將推出", "地圖", "本版功能", "版本：-");
  EXPECT_TRUE(eventually([&] { return testing::Matches(changed)(texts(page)); }));
  update_about_page(page, {.features_title = "", .features = {{}}, .coming_soon = " "});
  const auto emptied = ElementsAre("Corvane", "• 快速記憶地點", "主要功能", "版本：-");
  EXPECT_TRUE(eventually([&] { return testing::Matches(emptied)(texts(page)); }));
}

}  // namespace
}  // namespace corvane
