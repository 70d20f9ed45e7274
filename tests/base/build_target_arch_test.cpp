#include "base/build_target_arch.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

class BuildTargetArchTest : public testing::Test {
 protected:
  BuildTargetArchTest() { unsetenv("_BUILD_TARGET_ARCH"); }
  ~BuildTargetArchTest() override { unsetenv("_BUILD_TARGET_ARCH"); }

  const testing_support::TempFolder runtime_;
  const testing_support::TempFolder base_;
};

TEST_F(BuildTargetArchTest, ReadsEveryFormOfTheMarker) {
  const std::pair<const char*, const char*> cases[] = {
      {"x64\n", "x64"},  {"arch = X86", "x86"},     {"=arm", "arm"},   {" ARM64 ", "arm64"},
      {"amd64", ""},     {"x64\nx86", ""},          {"a=arm64=1", ""}, {"", ""},
      {"\uFEFFx64", ""}, {"\uFEFFarch=x64", "x64"}, {"\xFF=x64", ""},
  };
  for (const auto& [text, expected] : cases) {
    base_.write("build_target_arch.txt", text);
    EXPECT_EQ(resolve_build_target_arch(base_.path()).value_or(""), expected) << text;
  }
}

TEST_F(BuildTargetArchTest, GoesOnUntilASourceNamesOne) {
  EXPECT_EQ(resolve_build_target_arch({}, {}), std::nullopt);
  base_.write("build_target_arch.txt", "x86");
  runtime_.write("build_target_arch.txt", "nothing");
  EXPECT_EQ(resolve_build_target_arch(base_.path(), runtime_.path()), "x86");
  std::filesystem::remove(runtime_.path() / "build_target_arch.txt");
  std::filesystem::create_directory(runtime_.path() / "build_target_arch.txt");
  EXPECT_EQ(resolve_build_target_arch(base_.path(), runtime_.path()), "x86");
  setenv("_BUILD_TARGET_ARCH", "aarch64", 1);
  EXPECT_EQ(resolve_build_target_arch(base_.path(), runtime_.path()), "x86");
  setenv("_BUILD_TARGET_ARCH", " ARM64 ", 1);
  EXPECT_EQ(resolve_build_target_arch(base_.path(), runtime_.path()), "arm64");
}

}  // namespace
}  // namespace corvane
