#include "settings/lenient_values.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>

#include "base/rounding.h"
#include "settings/number_settings.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

constexpr double INF = std::numeric_limits<double>::infinity();
constexpr std::int64_t LARGEST = std::numeric_limits<std::int64_t>::max();
constexpr std::int64_t SMALLEST = std::numeric_limits<std::int64_t>::min();

TEST(LenientValues, WholeNumbers) {
  const std::vector<std::pair<ConfigValue, std::optional<std::int64_t>>> cases{
      {7, 7},
      {-10.9, -10},
      {true, 1},
      {" +42\u3000", 42},
      {"１２", 12},
      {"1_000", 1000},
      {"0912", 912},
      {"+-5", std::nullopt},
      {"2.5", std::nullopt},
      {"", std::nullopt},
      {"9223372036854775808", LARGEST},
      {"-99999999999999999999", SMALLEST},
      {"99999999999999999999 ms", std::nullopt},
      {1e300, LARGEST},
      {-1e300, SMALLEST},
      {INF, std::nullopt},
      {std::nan(""), std::nullopt},
      {{}, std::nullopt},
      {ConfigSequence{1}, std::nullopt},
  };
  for (const auto& [value, expected] : cases) EXPECT_EQ(read_whole(value), expected) << read_text(value);
}

TEST(LenientValues, RealNumbers) {
  const std::vector<std::pair<ConfigValue, std::optional<double>>> cases{
      {2, 2.0},
      {false, 0.0},
      {" 1e3 ", 1000.0},
      {"+.5", 0.5},
      {"nan", std::nullopt},
      {INF, std::nullopt},
      {"x", std::nullopt},
      {"1 2", std::nullopt},
      {{}, std::nullopt},
  };
  for (const auto& [value, expected] : cases) EXPECT_EQ(read_real(value), expected) << read_text(value);
}

TEST(LenientValues, InfinityAndNaNAreHeldWithinTheBoundsOfASetting) {
  const testing_support::TempFolder folder;
  const ConfigManager settings(
      folder.write("a.yaml", "{a: .nan, b: 'NaN', c: inf, d: -.inf, e: '1,5', f: '1e999'}\n"));
  const auto read = [&](const char* key) { return real_setting(settings, key, 0.2, {0.01, 60}); };
  EXPECT_THAT((std::vector{read("a"), read("b"), read("c"), read("d"), read("e"), read("f")}),
              testing::ElementsAre(60, 60, 60, 0.01, 0.2, 60));
}

TEST(LenientValues, Flags) {
  const std::vector<std::pair<ConfigValue, std::optional<bool>>> cases{
      {true, true},       {0, false},
      {0.5, true},        {" YES ", true},
      {"off", false},     {"maybe", std::nullopt},
      {"", std::nullopt}, {std::nan(""), std::nullopt},
      {{}, std::nullopt},
  };
  for (const auto& [value, expected] : cases) EXPECT_EQ(read_flag(value), expected) << read_text(value);
}

TEST(LenientValues, Texts) {
  const std::vector<std::pair<ConfigValue, std::string>> cases{
      {" a ", " a "}, {true, "True"},  {-3, "-3"}, {1.0, "1.0"},
      {0.1, "0.1"},   {1e16, "1e+16"}, {{}, ""},   {ConfigTimestamp{"2024-01-02"}, "2024-01-02"},
  };
  for (const auto& [value, expected] : cases) EXPECT_EQ(read_text(value), expected);
}

TEST(LenientValues, RoundsHalvesToTheEvenNumber) {
  EXPECT_EQ(round_half_even(12.5), 12);
  EXPECT_EQ(round_half_even(13.5), 14);
  EXPECT_EQ(round_half_even(-0.5), 0);
  EXPECT_EQ(round_half_even(-1.5), -2);
}

}  // namespace
}  // namespace corvane
