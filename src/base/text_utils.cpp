#include "base/text_utils.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

#include <array>
#include <cstdint>

namespace corvane {
namespace {

struct Character {
  char32_t code_point;
  std::size_t end;  // where the next one begins
};

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wconversion"  // within ICU's macro
Character decode(std::string_view text, std::size_t position) {
  const auto length = static_cast<std::int64_t>(text.size());
  auto index = static_cast<std::int64_t>(position);
  UChar32 code_point = 0;
  U8_NEXT_OR_FFFD(text.data(), index, length, code_point);
  return {static_cast<char32_t>(code_point), static_cast<std::size_t>(index)};
}
#pragma GCC diagnostic pop

}  // namespace

bool is_white_space(char32_t character) {
  // ICU's own tests leave out U+001C to U+001F or the no-break spaces.
  return (character >= 0x09 && character <= 0x0D) || (character >= 0x1C && character <= 0x20) ||
         character == 0x85 || character == 0xA0 || character == 0x1680 ||
         (character >= 0x2000 && character <= 0x200A) || character == 0x2028 || character == 0x2029 ||
         character == 0x202F || character == 0x205F || character == 0x3000;
}

std::string trim(std::string_view text) {
  std::size_t first = text.size();
  std::size_t last = text.size();
  for (std::size_t position = 0; position < text.size();) {
    const auto character = decode(text, position);
    if (!is_white_space(character.code_point)) {
      if (first == text.size()) first = position;
      last = character.end;
    }
    position = character.end;
  }
  return std::string(text.substr(first, last - first));
}

std::string to_lower(std::string_view text) {
  std::string lowered;
  icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())})
      .toLower(icu::Locale::getRoot())
      .toUTF8String(lowered);
  return lowered;
}

std::string to_upper(std::string_view text) {
  std::string raised;
  icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())})
      .toUpper(icu::Locale::getRoot())
      .toUTF8String(raised);
  return raised;
}

std::string collapse_white_space(std::string_view text) {
  std::string collapsed;
  bool in_run = false;
  for (std::size_t position = 0; position < text.size();) {
    const auto character = decode(text, position);
    const bool blank = is_white_space(character.code_point);
    if (!blank) {
      collapsed += text.substr(position, character.end - position);
    } else if (!in_run) {
      collapsed += ' ';
    }
    in_run = blank;
    position = character.end;
  }
  return collapsed;
}

std::size_t text_length(std::string_view text) {
  std::size_t length = 0;
  for (std::size_t position = 0; position < text.size(); ++length) position = decode(text, position).end;
  return length;
}

std::u32string to_code_points(std::string_view text) {
  std::u32string code_points;
  for (std::size_t position = 0; position < text.size();) {
    const auto character = decode(text, position);
    code_points += character.code_point;
    position = character.end;
  }
  return code_points;
}

std::string from_code_points(std::u32string_view text) {
  std::string utf8;
  for (const char32_t character : text) {
    const bool valid = character <= 0x10FFFF && !U_IS_SURROGATE(character);
    std::array<char, U8_MAX_LENGTH> bytes{};
    std::size_t length = 0;
    U8_APPEND_UNSAFE(bytes, length, valid ? character : char32_t{0xFFFD});
    utf8.append(bytes.data(), length);
  }
  return utf8;
}

std::string_view without_byte_order_mark(std::string_view text) {
  constexpr std::string_view MARK = "\uFEFF";
  return text.starts_with(MARK) ? text.substr(MARK.size()) : text;
}

std::vector<std::string> split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  while (true) {
    const auto end = text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

}  // namespace corvane
