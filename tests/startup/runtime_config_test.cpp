#include "startup/runtime_config.h"

#include <gmock/gmock.h>

#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class RuntimeConfigTest : public testing::Test {
 protected:
  const testing_support::TempFolder base_;
  const testing_support::TempFolder runtime_;
  const testing_support::CapturedLog log_;
  const std::filesystem::path target_ = runtime_.path() / "tarnwick.yaml";
};

TEST_F(RuntimeConfigTest, ThePlayersFileStays) {
  base_.write("tarnwick.yaml", "a: 1\n");
  runtime_.write("remember_location.yaml", "a: 2\n");
  runtime_.write("tarnwick.yaml", "a: 3\n");
  EXPECT_EQ(ensure_runtime_config(base_.path(), runtime_.path()), target_);
  EXPECT_EQ(runtime_.read("tarnwick.yaml"), "a: 3\n");
  EXPECT_THAT(log_.messages(), IsEmpty());
}

TEST_F(RuntimeConfigTest, AnOlderVersionsFileGoesBeforeThePackagedOne) {
  base_.write("tarnwick.yaml", "a: 1\n");
  const auto old = runtime_.write("remember_location.yaml", "a: 2 # mine\n");
  ensure_runtime_config(base_.path(), runtime_.path());
  EXPECT_EQ(runtime_.read("tarnwick.yaml"), "a: 2 # mine\n");
  EXPECT_EQ(runtime_.file_count(), 2u);
  EXPECT_THAT(log_.messages(), ElementsAre("升級遷移：" + old.string() + " → " + target_.string()));
}

TEST_F(RuntimeConfigTest, ThePackagedFileCreatesMissingFolders) {
  base_.write("tarnwick.yaml", "a: 1\n");
  const auto path = ensure_runtime_config(base_.path(), runtime_.path() / "x/y");
  EXPECT_EQ(runtime_.read("x/y/tarnwick.yaml"), "a: 1\n");
  EXPECT_THAT(log_.messages(), ElementsAre("已建立設定檔: " + path.string()));
}

TEST_F(RuntimeConfigTest, AFailedMigrationLeavesNoHalfFile) {
  const auto old = runtime_.write("remember_location.yaml", "a: 2\n");
  base_.write("tarnwick.yaml", "a: 1\n");
  std::filesystem::create_directory(target_);
  ensure_runtime_config(base_.path(), runtime_.path());
  EXPECT_EQ(runtime_.file_count(), 2u);
  EXPECT_THAT(log_.messages(), ElementsAre("升級遷移設定檔失敗: " + old.string() + " → " + target_.string(),
                                           "建立設定檔失敗: " + target_.string()));
}

}  // namespace
}  // namespace corvane
