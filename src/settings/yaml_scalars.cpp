#include "settings/yaml_scalars.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>
#include <optional>
#include <string>

#include "base/text_pattern.h"
#include "base/text_utils.h"

namespace corvane {
namespace {

constexpr std::array NULL_WORDS{"", "~", "null", "Null", "NULL"};
constexpr std::array TRUE_WORDS{"yes", "Yes", "YES", "true", "True", "TRUE", "on", "On", "ON"};
constexpr std::array FALSE_WORDS{"no", "No", "NO", "false", "False", "FALSE", "off", "Off", "OFF"};

bool is_one_of(const auto& words, std::string_view text) {
  return std::find(words.begin(), words.end(), text) != words.end();
}

template <typename Number, typename... Base>
std::optional<Number> convert(const std::string& digits, Base... base) {
  Number number{};
  const char* const end = digits.data() + digits.size();
  const auto result = std::from_chars(digits.data(), end, number, base...);
  if (result.ec != std::errc{} || result.ptr != end) return std::nullopt;
  return number;
}

std::optional<std::int64_t> read_sexagesimal(const std::string& digits) {
  std::int64_t total = 0;
  for (const std::string& part : split(digits, ':')) {
    const auto place = convert<std::int64_t>(part);
    if (!place || __builtin_mul_overflow(total, 60, &total) ||
        __builtin_add_overflow(total, *place, &total)) {
      return std::nullopt;
    }
  }
  return total;
}

std::optional<std::int64_t> read_integer(const std::string& sign, const std::string& digits) {
  if (digits.find(':') != std::string::npos) {
    const auto total = read_sexagesimal(digits);
    return total && sign == "-" ? -*total : total;
  }
  if (digits.starts_with("0x")) return convert<std::int64_t>(sign + digits.substr(2), 16);
  if (digits.starts_with("0b")) return convert<std::int64_t>(sign + digits.substr(2), 2);
  return convert<std::int64_t>(sign + digits, digits.size() > 1 && digits[0] == '0' ? 8 : 10);
}

std::optional<double> read_real_number(const std::string& sign, const std::string& digits) {
  std::optional<double> number;
  if (digits.find(':') == std::string::npos) {
    number = convert<double>(digits);
  } else {
    number = 0;
    for (const std::string& part : split(digits, ':')) {
      const auto place = convert<double>(part);
      if (!place) return std::nullopt;
      number = *number * 60 + *place;
    }
  }
  return number && sign == "-" ? -*number : number;
}

ConfigValue read_number(std::string_view text) {
  static const TextPattern INTEGER("0b[01_]+|0[0-7_]*|[1-9][0-9_]*(:[0-5]?[0-9])*|0x[0-9a-fA-F_]+");
  static const TextPattern REAL(
      "([0-9][0-9_]*\\.[0-9_]*|\\.[0-9][0-9_]*)([eE][-+][0-9]+)?|[0-9][0-9_]*(:[0-5]?[0-9])+\\.[0-9_]*");
  static const TextPattern TIME(
      "[0-9]{4}-[0-9]{2}-[0-9]{2}|"
      "[0-9]{4}-[0-9]{1,2}-[0-9]{1,2}([Tt]|[ \\t]+)[0-9]{1,2}:[0-9]{2}:[0-9]{2}(\\.[0-9]*)?"
      "([ \\t]*(Z|[-+][0-9]{1,2}(:[0-9]{2})?))?");

  const std::string whole(text);
  const std::string sign = text[0] == '-' ? "-" : "";
  std::string digits(text.substr(text[0] == '-' || text[0] == '+' ? 1 : 0));
  if (digits == ".inf" || digits == ".Inf" || digits == ".INF") {
    const double infinity = std::numeric_limits<double>::infinity();
    return sign.empty() ? infinity : -infinity;
  }
  if (whole == ".nan" || whole == ".NaN" || whole == ".NAN") return std::numeric_limits<double>::quiet_NaN();
  if (TIME.matches(whole)) return ConfigTimestamp{whole};

  const bool integer = INTEGER.matches(digits);
  if (!integer && !REAL.matches(digits)) return whole;
  std::erase(digits, '_');
  if (integer) {
    if (const auto number = read_integer(sign, digits)) return *number;
  } else if (const auto number = read_real_number(sign, digits)) {
    return *number;
  }
  return whole;
}

}  // namespace

ConfigValue read_plain_scalar(std::string_view text) {
  if (is_one_of(NULL_WORDS, text)) return {};
  if (is_one_of(TRUE_WORDS, text)) return true;
  if (is_one_of(FALSE_WORDS, text)) return false;
  const bool number_like = std::string_view("+-.0123456789").find(text[0]) != std::string_view::npos;
  return number_like ? read_number(text) : std::string(text);
}

}  // namespace corvane
