#include "settings/config_manager.h"

#include <gmock/gmock.h>
#include <stdlib.h>

#include "settings/config_layers.h"
#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::CapturedLog;
using testing_support::TempFolder;

class ConfigManagerTest : public testing::Test {
 protected:
  ~ConfigManagerTest() override { ::unsetenv("TARNWICK_RUNTIME_CONFIG_PATH"); }

  std::string failure_of(const std::filesystem::path& path) {
    try {
      ConfigManager settings(path);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "none";
  }

  TempFolder folder_;
};

TEST_F(ConfigManagerTest, GetsWhatIsThereElseTheFallback) {
  const ConfigManager settings(folder_.write("t.yaml", "a:\n  b:\nn: 3\n"));
  EXPECT_EQ(settings.get("a.b", 5), ConfigValue()) << "a key without a value is present";
  EXPECT_EQ(settings.get("a.b.c", 5), 5);
  EXPECT_EQ(settings.get("n.b", 5), 5);
  EXPECT_EQ(settings.get("A", 5), 5);
  EXPECT_EQ(settings.get("", 5), 5);
  EXPECT_EQ(settings.get("gone"), std::nullopt);
  EXPECT_TRUE(settings.get_section("n").empty());
}

TEST_F(ConfigManagerTest, SetsInMemoryOnly) {
  ConfigManager settings(folder_.write("t.yaml", "a: 3\n"));
  settings.set("a.b", 1);
  settings.set("a..c", 2);
  EXPECT_EQ(settings.get_section("a"), (ConfigMapping{{"b", 1}, {"", ConfigMapping{{"c", 2}}}}));
  EXPECT_THROW(settings.set("", 1), std::invalid_argument);
  EXPECT_EQ(folder_.read("t.yaml"), "a: 3\n");
}

TEST_F(ConfigManagerTest, StoresInMemoryAndFile) {
  const CapturedLog log;
  const auto path = folder_.write("t.yaml", "a: 3\n");
  ConfigManager settings(path);
  EXPECT_TRUE(settings.store({{"a", 4}, {"b.c", "x"}}));
  EXPECT_EQ(folder_.read("t.yaml"), "a: 4\nb:\n  c: x\n");
  EXPECT_EQ(settings.get("b.c"), "x");

  folder_.write("t.yaml", "broken: [");
  EXPECT_FALSE(settings.store({{"a", 5}}));
  EXPECT_EQ(settings.get("a"), 5) << "still in force for this run";
  EXPECT_EQ(folder_.read("t.yaml"), "broken: [");
}

TEST_F(ConfigManagerTest, HigherLayersWinAndAreNeverWritten) {
  const auto path = folder_.write("t.yaml", "a: {x: 1, y: 2}\nl: [1, 2]\nn: 1\ns: {k: 1}\n");
  folder_.write("t.local.yaml", "a: {y: 3}\nn: {m: 1}\ns:\n");
  const std::string override = " " + folder_.write("o.yaml", "l: [9]\n").string() + "\n";
  ::setenv("TARNWICK_RUNTIME_CONFIG_PATH", override.c_str(), 1);
  ConfigManager settings(path);
  EXPECT_EQ(settings.get("a"), (ConfigMapping{{"x", 1}, {"y", 3}}));
  EXPECT_EQ(settings.get("l"), ConfigSequence{9});
  EXPECT_EQ(settings.get("n"), (ConfigMapping{{"m", 1}}));
  EXPECT_EQ(settings.get("s"), ConfigValue());
  EXPECT_TRUE(settings.store({{"n", 2}}));
  EXPECT_EQ(folder_.read("t.yaml"), "a:\n  x: 1\n  y: 2\nl:\n- 1\n- 2\nn: 2\ns:\n  k: 1\n");
}

TEST_F(ConfigManagerTest, NamesOfLocalFiles) {
  const std::vector<std::pair<const char*, const char*>> cases{{"/r/tarnwick.yaml", "/r/tarnwick.local.yaml"},
                                                               {"settings.YML", "settings.local.YML"},
                                                               {"config.json", "config.json.local"},
                                                               {"config", "config.local"},
                                                               {".yaml", ".yaml.local"},
                                                               {"", ""}};
  for (const auto& [main, local] : cases) EXPECT_EQ(resolve_local_config_path(main), local);
}

TEST_F(ConfigManagerTest, SaysWhyAFileCannotBeUsed) {
  EXPECT_EQ(failure_of(folder_.path()), "設定檔不存在: " + folder_.path().string());
  EXPECT_EQ(failure_of(folder_.write("t.yaml", "- 1\n")), "設定檔根節點必須是 mapping/dict");
  EXPECT_EQ(failure_of(folder_.write("t.yaml", "[]\n")), "none");
  EXPECT_EQ(failure_of(folder_.write("t.yaml", "# nothing\n")), "none");
  const auto local = folder_.write("t.local.yaml", "text\n");
  EXPECT_EQ(failure_of(folder_.path() / "t.yaml"), "設定檔根節點必須是 mapping/dict: " + local.string());
}

}  // namespace
}  // namespace corvane
