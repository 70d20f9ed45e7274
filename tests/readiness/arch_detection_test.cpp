#include "readiness/arch_detection.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(ArchDetection, EverySpellingLeadsToOneOfFourNames) {
  const std::pair<const char*, std::optional<std::string>> cases[] = {
      {"x86_64", "x64"}, {" AMD64\r\n", "x64"}, {"i686", "x86"},
      {"x86", "x86"},    {"aarch64", "arm64"},  {"Arm64", "arm64"},
      {"armv7l", "arm"}, {"", std::nullopt},    {"riscv64", std::nullopt},
  };
  for (const auto& [name, architecture] : cases)
    EXPECT_EQ(normalize_architecture(name), architecture) << name;
}

}  // namespace
}  // namespace corvane
