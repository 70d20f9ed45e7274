#include "spare/settings/reloadable_config.h"

#include <gmock/gmock.h>

#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::CapturedLog;

struct ReloadableConfigTest : testing::Test {
  testing_support::TempFolder folder_;
};

TEST_F(ReloadableConfigTest, ReadsAllLayersAgain) {
  folder_.write("t.local.yaml", "a: {y: 3}\n");
  ReloadableConfig settings(folder_.write("t.yaml", "a: {x: 1, y: 2}\n"));
  const ConfigMapping merged{{"a", ConfigMapping{{"x", 1}, {"y", 3}}}};
  EXPECT_EQ(settings.raw(), merged);
  settings.set("a.x", 100);
  EXPECT_TRUE(settings.reload());
  EXPECT_EQ(settings.raw(), merged);
}

TEST_F(ReloadableConfigTest, ReadsRegionsAsWholeNumbers) {
  const ReloadableConfig settings(folder_.write(
      "t.yaml", "r: {top: 10.9, left: '20', width: 300, height: 200, more: 1}\nbad: {top: 1}\n"));
  const auto region = settings.get_region("r");
  EXPECT_THAT((std::vector{region.top, region.left, region.width, region.height}),
              ElementsAre(10, 20, 300, 200));
  EXPECT_THROW(settings.get_region("bad"), std::invalid_argument);
}

TEST_F(ReloadableConfigTest, ReadsAChangedFileOnce) {
  const CapturedLog log;
  const auto path = folder_.write("t.yaml", "a: 1\n");
  ReloadableConfig settings(path);
  const auto start = std::filesystem::last_write_time(path);
  const auto change = [&](const char* content, int seconds) {
    folder_.write("t.yaml", content);
    std::filesystem::last_write_time(path, start + std::chrono::seconds(seconds));
  };
  change("a: 2\n", -1);
  EXPECT_FALSE(settings.reload_if_changed());
  change("a: 3\n", 1);
  EXPECT_TRUE(settings.reload_if_changed());
  EXPECT_EQ(settings.get("a"), 3);
  change("a: [", 2);
  EXPECT_FALSE(settings.reload_if_changed());
  EXPECT_FALSE(settings.reload_if_changed());
  EXPECT_EQ(settings.get("a"), 3);
  EXPECT_THAT(log.messages(), ElementsAre("重讀設定檔失敗，沿用舊設定: " + path.string()));
  std::filesystem::remove(path);
  EXPECT_FALSE(settings.reload_if_changed());
}

}  // namespace
}  // namespace corvane
