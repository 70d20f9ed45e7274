#include "settings/lenient_values.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <type_traits>
#include <utility>

#include "base/text_utils.h"

namespace corvane {
namespace {

// The numeral in ASCII: full-width digits are what a Chinese keyboard types, "1_000" is how YAML groups.
std::string plain_numeral(const std::string& text) {
  const std::u32string characters = to_code_points(trim(text));
  const auto digit_at = [&](std::size_t index) {
    return index < characters.size() ? u_charDigitValue(static_cast<UChar32>(characters[index])) : -1;
  };
  std::string numeral;
  for (std::size_t i = 0; i < characters.size(); ++i) {
    const char32_t character = characters[i];
    if (const int digit = digit_at(i); digit >= 0) {
      numeral += static_cast<char>('0' + digit);
    } else if (character == U'_' && i > 0 && digit_at(i - 1) >= 0 && digit_at(i + 1) >= 0) {
      continue;
    } else if (character < 0x80) {
      numeral += static_cast<char>(character);
    } else {
      return {};
    }
  }
  // from_chars knows no plus sign.
  if (numeral.size() > 1 && numeral[0] == '+' && numeral[1] != '-') numeral.erase(0, 1);
  return numeral;
}

using Whole = std::numeric_limits<std::int64_t>;

template <typename Number>
std::optional<Number> parse(const std::string& text) {
  const std::string numeral = plain_numeral(text);
  const char* const end = numeral.data() + numeral.size();
  Number number{};
  const auto result = std::from_chars(numeral.data(), end, number);
  if (result.ptr != end) return std::nullopt;
  if constexpr (std::is_integral_v<Number>) {
    if (result.ec == std::errc::result_out_of_range) return numeral[0] == '-' ? Whole::min() : Whole::max();
  } else {
    // Infinite, or zero where it is too small.
    if (result.ec == std::errc::result_out_of_range) return std::strtod(numeral.c_str(), nullptr);
  }
  return result.ec == std::errc{} ? std::optional(number) : std::nullopt;
}

std::string real_text(double value) {
  std::string text = fmt::format("{}", value);
  if (std::isfinite(value) && text.find_first_of(".e") == std::string::npos) text += ".0";
  return text;
}

}  // namespace

std::optional<std::int64_t> read_whole(const ConfigValue& value) {
  if (const auto* whole = value.as<std::int64_t>()) return *whole;
  if (const auto* flag = value.as<bool>()) return *flag ? 1 : 0;
  if (const auto* text = value.as<std::string>()) return parse<std::int64_t>(*text);
  if (const auto* real = value.as<double>()) {
    constexpr double LIMIT = 0x1p63;
    if (!std::isfinite(*real)) return std::nullopt;
    if (std::abs(*real) >= LIMIT) return *real < 0 ? Whole::min() : Whole::max();
    return static_cast<std::int64_t>(*real);
  }
  return std::nullopt;
}

std::optional<int> read_int(const ConfigValue& value) {
  const auto whole = read_whole(value);
  return whole && std::in_range<int>(*whole) ? std::optional(static_cast<int>(*whole)) : std::nullopt;
}

std::optional<double> read_real(const ConfigValue& value) {
  const auto number = read_any_real(value);
  return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<double> read_any_real(const ConfigValue& value) {
  if (const auto* real = value.as<double>()) return *real;
  if (const auto* whole = value.as<std::int64_t>()) return static_cast<double>(*whole);
  if (const auto* flag = value.as<bool>()) return *flag ? 1.0 : 0.0;
  if (const auto* text = value.as<std::string>()) return parse<double>(*text);
  return std::nullopt;
}

std::optional<bool> read_flag(const ConfigValue& value) {
  if (const auto* flag = value.as<bool>()) return *flag;
  if (const auto* text = value.as<std::string>()) {
    const std::string word = to_lower(trim(*text));
    for (const char* yes : {"1", "true", "yes", "y", "on"}) {
      if (word == yes) return true;
    }
    for (const char* no : {"0", "false", "no", "n", "off"}) {
      if (word == no) return false;
    }
    return std::nullopt;
  }
  if (const auto number = read_real(value)) return *number != 0;
  return std::nullopt;
}

bool read_switch(const ConfigValue& value) {
  return read_flag(value).value_or(!read_text(value).empty());
}

bool read_truth(const ConfigValue& value) {
  if (const auto* items = value.as<ConfigSequence>()) return !items->empty();
  if (const auto* entries = value.as<ConfigMapping>()) return !entries->empty();
  return !(value == false || value == 0 || value == 0.0 || read_text(value).empty());
}

std::string read_text(const ConfigValue& value) {
  if (const auto* text = value.as<std::string>()) return *text;
  if (const auto* flag = value.as<bool>()) return *flag ? "True" : "False";
  if (const auto* whole = value.as<std::int64_t>()) return fmt::format("{}", *whole);
  if (const auto* real = value.as<double>()) return real_text(*real);
  if (const auto* time = value.as<ConfigTimestamp>()) return time->text;
  return {};
}

std::string read_entry(const ConfigValue& value) {
  return value == false || value == 0 || value == 0.0 ? std::string() : trim(read_text(value));
}

}  // namespace corvane
