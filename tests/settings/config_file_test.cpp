#include "settings/config_file.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::CapturedLog;
using testing_support::TempFolder;

TEST(ConfigFile, ChangesOnlyTheNamedKeys) {
  const TempFolder folder;
  const auto path =
      folder.write("t.yaml",
                   "# gone\na: 'yes'\none_click_memory:\n  step_delay_ms: 1\n  template: '0712'\n"
                   "input: 5\nz: 1\n");
  EXPECT_TRUE(write_yaml_updates(path, {{"one_click_memory.step_delay_ms", 250},
                                        {" input.driver_keyboard_id ", 3},
                                        {"\u3000", 1},
                                        {"z.a", 1},
                                        {"z", "天堂"}}));
  EXPECT_EQ(folder.read("t.yaml"),
            "a: 'yes'\none_click_memory:\n  step_delay_ms: 250\n  template: '0712'\n"
            "input:\n  driver_keyboard_id: 3\nz: 天堂\n");
  EXPECT_EQ(folder.file_count(), 1u);
}

TEST(ConfigFile, AnEmptyFileGetsItsFirstKeys) {
  const TempFolder folder;
  const auto path = folder.write("t.yaml", "");
  EXPECT_TRUE(write_yaml_updates(path, {{"a.b", 1}}));
  EXPECT_EQ(folder.read("t.yaml"), "a:\n  b: 1\n");
}

TEST(ConfigFile, KeepsAFileThatItCannotChange) {
  for (const std::string content : {"a: [", "- 1\n", "text", "a: \xFF\n", "a: 1\n---\nb: 1\n"}) {
    const TempFolder folder;
    const CapturedLog log;
    const auto path = folder.write("t.yaml", content);
    EXPECT_FALSE(write_yaml_updates(path, {{"a", 1}})) << content;
    EXPECT_EQ(folder.read("t.yaml"), content);
    EXPECT_THAT(log.messages(), ElementsAre("寫入設定檔失敗: " + path.string()));
  }
  const TempFolder folder;
  EXPECT_FALSE(write_yaml_updates(folder.path() / "missing.yaml", {{"a", 1}}));
  EXPECT_FALSE(write_yaml_updates(folder.write("t.yaml", "a: 1\n"), {{"a", "\xFF"}}));
  EXPECT_EQ(folder.read("t.yaml"), "a: 1\n");
  EXPECT_EQ(folder.file_count(), 1u);
}

TEST(ConfigFile, AFullDiskLeavesTheSettingsIntact) {
  const TempFolder folder;
  const std::string content = "a: 1\nb: " + std::string(300, 'x') + "\n";
  const auto path = folder.write("t.yaml", content);
  const auto old_handler = std::signal(SIGXFSZ, SIG_IGN);
  rlimit old_limit{};
  ::getrlimit(RLIMIT_FSIZE, &old_limit);
  const rlimit tight{100, old_limit.rlim_max};
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &tight), 0);
  const bool written = write_yaml_updates(path, {{"a", 2}});
  ::setrlimit(RLIMIT_FSIZE, &old_limit);
  std::signal(SIGXFSZ, old_handler);

  EXPECT_FALSE(written);
  EXPECT_EQ(folder.read("t.yaml"), content);
  EXPECT_EQ(folder.file_count(), 1u) << "a temporary file is left";
}

TEST(ConfigFile, KeepsModeAndSymbolicLink) {
  const TempFolder folder;
  const auto real = folder.write("real.yaml", "a: 1\n");
  ASSERT_EQ(::chmod(real.c_str(), 0640), 0);
  std::filesystem::create_symlink("real.yaml", folder.path() / "link.yaml");
  EXPECT_TRUE(write_yaml_updates(folder.path() / "link.yaml", {{"a", 2}}));
  EXPECT_TRUE(std::filesystem::is_symlink(folder.path() / "link.yaml"));
  EXPECT_EQ(folder.read("real.yaml"), "a: 2\n");
  struct stat status {};
  ASSERT_EQ(::stat(real.c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 07777, 0640u);
}

}  // namespace
}  // namespace corvane
