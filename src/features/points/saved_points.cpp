#include "features/points/saved_points.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <cstddef>
#include <optional>

#include "base/text_utils.h"
#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::optional<SavedPoint> read_point(const ConfigMapping& entry) {
  const auto value = [&entry](std::string_view key, ConfigValue missing) {
    const ConfigValue* found = entry.find(key);
    return found ? *found : missing;
  };
  std::string name = trim(read_text(value("name", {})));
  const auto x = read_int(value("x", 0));
  const auto y = read_int(value("y", 0));
  if (name.empty() || !x || !y) return std::nullopt;
  return SavedPoint{std::move(name), {*x, *y, read_truth(value("relative_to_window", true))}};
}

// The number in ASCII digits without leading zeros, empty for 0 and for what is no number. Names may have
// more digits than any integer.
std::string digits_of(std::string_view name) {
  std::string digits;
  for (const char32_t character : to_code_points(name)) {
    const int digit = u_charDigitValue(static_cast<UChar32>(character));
    if (digit < 0) return {};
    if (digit > 0 || !digits.empty()) digits += static_cast<char>('0' + digit);
  }
  return digits;
}

std::string one_more(std::string digits) {
  for (std::size_t place = digits.size(); place-- > 0;) {
    if (digits[place] != '9') {
      ++digits[place];
      return digits;
    }
    digits[place] = '0';
  }
  return "1" + digits;
}

// Each point has a line of its own, with tabs between its columns.
std::string in_one_column(std::string_view name) {
  std::string text;
  bool broken = false;
  for (const char character : name) {
    const bool breaks = std::string_view("\t\n\v\f\r").find(character) != std::string_view::npos;
    if (!breaks) text += character;
    if (breaks && !broken) text += ' ';
    broken = breaks;
  }
  return text;
}

}  // namespace

std::vector<SavedPoint> read_saved_points(const ConfigValue& setting) {
  std::vector<SavedPoint> points;
  const auto* entries = setting.as<ConfigSequence>();
  if (!entries) return points;
  for (const ConfigValue& value : *entries) {
    const auto* entry = value.as<ConfigMapping>();
    auto point = entry ? read_point(*entry) : std::nullopt;
    if (!point) {
      logging::root.warning("text_click.saved_points 第 {} 筆無法讀取，已略過", &value - entries->data() + 1);
    } else if (std::ranges::find(points, point->name, &SavedPoint::name) == points.end()) {
      points.push_back(*std::move(point));
    }
  }
  return points;
}

ConfigValue to_setting(const std::vector<SavedPoint>& points) {
  ConfigSequence entries;
  for (const auto& [name, place] : points) {
    entries.push_back(ConfigMapping{
        {"name", name}, {"x", place.x}, {"y", place.y}, {"relative_to_window", place.relative_to_window}});
  }
  return entries;
}

std::string next_point_name(const std::vector<SavedPoint>& points) {
  std::string highest;
  for (const SavedPoint& point : points) {
    std::string digits = digits_of(point.name);
    if (std::pair(digits.size(), digits) > std::pair(highest.size(), highest)) highest = std::move(digits);
  }
  return fmt::format("{:0>3}", one_more(std::move(highest)));
}

std::string exported_points(const std::vector<SavedPoint>& points) {
  std::string content =
      "# Corvane 固定座標清單\r\n"
      "# 格式: 名稱<TAB>X<TAB>Y<TAB>mode(relative|absolute)\r\n";
  for (const auto& [name, place] : points) {
    content += fmt::format("{}\t{}\t{}\t{}\r\n", in_one_column(name), place.x, place.y,
                           place.relative_to_window ? "relative" : "absolute");
  }
  return content;
}

}  // namespace corvane
