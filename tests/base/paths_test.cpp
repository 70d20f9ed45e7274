#include "base/paths.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(Paths, TheProgramsFolderHoldsEverything) {
  EXPECT_TRUE(std::filesystem::exists(get_runtime_dir() / "base_test"));
  EXPECT_EQ(get_base_path(), get_runtime_dir());
}

TEST(Paths, ResolvesConfiguredPaths) {
  const std::vector<std::pair<const char*, const char*>> cases{
      {"", ""}, {" \u3000", ""}, {" tools/a.so ", "/base/tools/a.so"}, {"/abs/a", "/abs/a"}};
  for (const auto& [configured, path] : cases) EXPECT_EQ(resolve_path("/base", configured), path);
  EXPECT_EQ(resolve_path("/base/", "a"), "/base/a");
}

}  // namespace
}  // namespace corvane
