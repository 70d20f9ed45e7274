#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "settings/yaml_reader.h"
#include "settings/yaml_writer.h"

namespace corvane {
namespace {

using namespace std::string_literals;

constexpr double INF = std::numeric_limits<double>::infinity();

ConfigValue read(std::string_view text) {
  return read_yaml(text, "test.yaml");
}

TEST(YamlReader, TypesPlainScalarsByTheirForm) {
  const std::vector<std::pair<const char*, ConfigValue>> cases{
      {"~", {}},
      {"Null", {}},
      {"yes", true},
      {"OFF", false},
      {"y", "y"},
      {"12", 12},
      {"+1_000", 1000},
      {"-0", 0},
      {"010", 8},
      {"0912", "0912"},
      {"-0x1F", -31},
      {"0b101", 5},
      {"1:30", 90},
      {"-1:00:00", -3600},
      {"1:99", "1:99"},
      {"9223372036854775807", std::numeric_limits<std::int64_t>::max()},
      {"-9223372036854775808", std::numeric_limits<std::int64_t>::min()},
      {"98765432109876543210", "98765432109876543210"},
      {"1.", 1.0},
      {"-.5", -0.5},
      {"1.5e+3", 1500.0},
      {"1e5", "1e5"},
      {"1:30.5", 90.5},
      {"-.INF", -INF},
      {"2024-01-02", ConfigTimestamp{"2024-01-02"}},
      {"2024-1-2 3:04:05.6 +08:00", ConfigTimestamp{"2024-1-2 3:04:05.6 +08:00"}},
      {"2024-1-2", "2024-1-2"},
      {"=", "="},
      {"'12'", "12"},
      {"\"yes\"", "yes"},
      {"!!str 12", "12"},
      {"!!float 12", 12.0},
      {"|\n  a\n  b\n", "a\nb\n"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(read(text), expected) << text;
  EXPECT_TRUE(std::isnan(*read(".nan").as<double>()));
}

TEST(YamlReader, ReadsFilesAsPlayersSaveThem) {
  const ConfigMapping expected{{"a", 1}, {"b", ConfigSequence{"天💬", {}}}};
  EXPECT_EQ(read("\xEF\xBB\xBF# 註解\r\na: 1\r\nb:\r\n- 天💬\r\n-\r\n"), expected);
  EXPECT_EQ(read("\uFEFFa: 1\r\nb: [天💬, ~]"), expected);
  EXPECT_EQ(read("a: 0\nb: [天💬, ~]\na: 1"), expected) << "the last of equal keys wins";
  EXPECT_EQ(read("# nothing\n"), ConfigValue());
}

TEST(YamlReader, ReadsASectionThatStandsTwiceAsOne) {
  const struct {
    const char* text;
    ConfigMapping expected;
  } cases[] = {
      {"input: {mode: sendinput, haste: {a: 1, b: 1}}\nmaps: {}\ninput: {wis: 17, haste: {b: 2}}",
       {{"input",
         ConfigMapping{{"mode", "sendinput"}, {"haste", ConfigMapping{{"a", 1}, {"b", 2}}}, {"wis", 17}}},
        {"maps", ConfigMapping{}}}},
      {"a: {b: 1}\na: [2]", {{"a", ConfigSequence{2}}}},
      {"a: [1]\na: [2]", {{"a", ConfigSequence{2}}}},
      {"a: 1\na: {b: 2}", {{"a", ConfigMapping{{"b", 2}}}}},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(read(text), expected) << text;
}

TEST(YamlReader, MergesAnchoredMappings) {
  const auto data = read(
      "base: &base {x: 1, y: 1}\n"
      "more: &more {y: 2, z: 2}\n"
      "one: {x: 9, <<: *base}\n"
      "all: {<<: [*base, *more], z: 9}\n"
      "text: {'<<': 1}\n");
  const auto& root = *data.as<ConfigMapping>();
  EXPECT_EQ(*root.find("one"), (ConfigMapping{{"x", 9}, {"y", 1}}));
  EXPECT_EQ(*root.find("all"), (ConfigMapping{{"y", 1}, {"z", 9}, {"x", 1}}));
  EXPECT_EQ(*root.find("text"), (ConfigMapping{{"<<", 1}}));
}

TEST(YamlReader, RefusesWhatIsNoPlainDocument) {
  std::string bomb = "a0: &a0 [x, x, x, x, x, x, x, x, x, x]\n";
  for (int i = 1; i < 12; ++i) {
    const std::string below = "*a" + std::to_string(i - 1);
    bomb += "a" + std::to_string(i) + ": &a" + std::to_string(i) + " [" + below;
    for (int j = 1; j < 10; ++j) bomb += ", " + below;
    bomb += "]\n";
  }
  for (const std::string& text :
       {"a: [1"s, "a: 1\n b: 2"s, "a: 1\n---\nb: 2"s, "a: \xFF"s, "a: *gone"s, "a: &a [*a]"s,
        "!!python/name:x 1"s, "a: !!int x"s, "? [1]\n: 2"s, "<<: 1"s, std::string(5000, '['), bomb}) {
    EXPECT_THROW(read(text), YamlError) << text.substr(0, 40);
  }
}

TEST(YamlWriter, WritesWhatPeopleLikeToRead) {
  const ConfigMapping root{
      {"名稱", "天堂 💬"},
      {"input", ConfigMapping{{"mode", "sendinput"}, {"ids", ConfigSequence{}}, {"none", {}}}},
      {"points",
       ConfigSequence{ConfigMapping{{"x", 1}, {"on", true}}, ConfigSequence{1.0, 1e16}, "0912", "12"}},
      {"text", "it's: a\nb"},
      {"quoted", "it's #1: a "},
  };
  EXPECT_EQ(write_yaml(root), R"(名稱: 天堂 💬
input:
  mode: sendinput
  ids: []
  none: null
points:
- x: 1
  'on': true
- - 1.0
  - 1.0e+16
- 0912
- '12'
text: "it's: a\nb"
quoted: 'it''s #1: a '
)");
  EXPECT_EQ(write_yaml({}), "{}\n");
  EXPECT_THROW(write_yaml({{"a", "\xFF"}}), std::invalid_argument);
}

// As a key, a value and an item, so that each is seen by every rule of the syntax.
TEST(YamlWriter, EverythingReadsBackEqual) {
  ConfigSequence values{{},
                        true,
                        0,
                        -1,
                        std::numeric_limits<std::int64_t>::min(),
                        0.1,
                        -0.0,
                        1e-7,
                        -INF,
                        ConfigTimestamp{"2024-01-02"},
                        5e-324,
                        1.7976931348623157e308};
  for (const std::string& text : {""s,
                                  " "s,
                                  "~"s,
                                  "null"s,
                                  "yes"s,
                                  "0912"s,
                                  "0712"s,
                                  "12"s,
                                  "1.5"s,
                                  "1e5"s,
                                  "1:30"s,
                                  "="s,
                                  "<<"s,
                                  ".inf"s,
                                  "2024-01-02"s,
                                  "98765432109876543210"s,
                                  "-"s,
                                  "- a"s,
                                  "-a"s,
                                  "? a"s,
                                  "?a"s,
                                  ": a"s,
                                  ":a"s,
                                  "a:"s,
                                  "a: b"s,
                                  "a:b"s,
                                  "a #b"s,
                                  "a#b"s,
                                  "#a"s,
                                  "&a"s,
                                  "*a"s,
                                  "!a"s,
                                  "|"s,
                                  ">"s,
                                  "%a"s,
                                  "@a"s,
                                  "`a"s,
                                  "[a]"s,
                                  "{a}"s,
                                  ",a"s,
                                  "a, b]"s,
                                  "---"s,
                                  "--- a"s,
                                  "..."s,
                                  "'"s,
                                  "\""s,
                                  "it's"s,
                                  "\\n"s,
                                  "a "s,
                                  " a"s,
                                  "a\t"s,
                                  "\ta"s,
                                  "a\tb"s,
                                  "a\nb"s,
                                  "\n"s,
                                  "a\r\nb\n\n"s,
                                  "\0"s,
                                  "\x1B\x7F"s,
                                  "\u0085\u2028\uFEFF\uFFFF"s,
                                  "\u3000天堂\u3000"s,
                                  "\u00A0"s,
                                  "💬"s,
                                  "/loc 天 \xF0\x9F\x98\x80: 'x' \"y\" #z"s,
                                  std::string(3000, 'x'),
                                  "\n"s + std::string(1000, '\\'),
                                  "天 " + std::string(5000, ' ') + "堂"}) {
    values.emplace_back(text);
  }
  ConfigMapping root;
  for (const auto& value : values) {
    root.set(value, value);
    root.set(ConfigValue("nested " + std::to_string(root.size())),
             ConfigMapping{
                 {"list", ConfigSequence{value, ConfigMapping{{"a", value}}, ConfigSequence{value, value}}}});
  }
  // Below a key that needs a form of its own.
  root.set(std::string(2000, 'a'), ConfigMapping{{"b", 1}});
  root.set(std::string(2000, 'b'),
           ConfigSequence{ConfigMapping{{std::string(2000, 'c'), ConfigSequence{1}}}});

  const auto back = read(write_yaml(root));
  const auto& entries = *back.as<ConfigMapping>();
  ASSERT_EQ(entries.size(), root.size());
  for (auto wrote = root.begin(), found = entries.begin(); wrote != root.end(); ++wrote, ++found) {
    EXPECT_EQ(*wrote, *found) << write_yaml(ConfigMapping{{"value", wrote->first}});
  }
}

}  // namespace
}  // namespace corvane
