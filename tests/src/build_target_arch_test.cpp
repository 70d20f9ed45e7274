#include "src/build_target_arch.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace corvane {
namespace {

class BuildTargetArchTest : public testing::Test {
 protected:
  BuildTargetArchTest() {
    unsetenv("_BUILD_TARGET_ARCH");
    std::filesystem::create_directories(runtime_);
    std::filesystem::create_directories(base_);
  }
  ~BuildTargetArchTest() override {
    unsetenv("_BUILD_TARGET_ARCH");
    std::filesystem::remove_all(root_);
  }
  static void mark(const std::filesystem::path& folder, const char* text) {
    std::ofstream(folder / "build_target_arch.txt") << text;
  }

  std::filesystem::path root_ = std::filesystem::path(testing::TempDir()) / "build_target_arch";
  std::filesystem::path runtime_ = root_ / "runtime";
  std::filesystem::path base_ = root_ / "base";
};

TEST_F(BuildTargetArchTest, ReadsEveryFormOfTheMarker) {
  const std::pair<const char*, const char*> cases[] = {
      {"x64\n", "x64"}, {"arch = X86", "x86"}, {"=arm", "arm"},   {" ARM64 ", "arm64"},
      {"amd64", ""},    {"x64\nx86", ""},      {"a=arm64=1", ""}, {"", ""},
  };
  for (const auto& [text, expected] : cases) {
    mark(base_, text);
    EXPECT_EQ(resolve_build_target_arch(base_).value_or(""), expected) << text;
  }
}

TEST_F(BuildTargetArchTest, GoesOnUntilASourceNamesOne) {
  EXPECT_EQ(resolve_build_target_arch({}, {}), std::nullopt);
  mark(base_, "x86");
  mark(runtime_, "nothing");
  EXPECT_EQ(resolve_build_target_arch(base_, runtime_), "x86");
  std::filesystem::remove(runtime_ / "build_target_arch.txt");
  std::filesystem::create_directory(runtime_ / "build_target_arch.txt");
  EXPECT_EQ(resolve_build_target_arch(base_, runtime_), "x86");
  setenv("_BUILD_TARGET_ARCH", "aarch64", 1);
  EXPECT_EQ(resolve_build_target_arch(base_, runtime_), "x86");
  setenv("_BUILD_TARGET_ARCH", " ARM64 ", 1);
  EXPECT_EQ(resolve_build_target_arch(base_, runtime_), "arm64");
}

}  // namespace
}  // namespace corvane
