#include "features/spell/cast_sequence.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <array>
#include <cstddef>

#include "base/text_utils.h"
#include "input/scan_codes.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::string_view ON_SELF_WORD = "self_cast";
constexpr std::string_view ON_SELF_LABEL = "對自己施法";
// In lower case, without spaces, underscores and hyphens.
constexpr std::array<std::string_view, 5> ON_SELF_NAMES{"selfcast", "castself", "selfspell", ON_SELF_LABEL,
                                                        "對自己"};

std::string without(std::string text, std::string_view characters) {
  std::erase_if(text, [&](char c) { return characters.find(c) != std::string_view::npos; });
  return text;
}

// The number behind the F, in digits of any script: a Chinese keyboard types full-width ones.
std::optional<CastStep> parse_function_key(std::string_view text) {
  if (text.starts_with('f')) text.remove_prefix(1);
  std::size_t number = 0;
  for (const char32_t character : to_code_points(text)) {
    const int digit = u_charDigitValue(static_cast<UChar32>(character));
    if (digit < 0) return std::nullopt;
    number = 10 * number + static_cast<std::size_t>(digit);
    if (number > FKEY_SCAN_MAP.size()) return std::nullopt;
  }
  if (number == 0) return std::nullopt;
  return static_cast<CastStep>(number - 1);
}

bool separates_steps(char32_t character) {
  return character == U',' || character == U'/' || character == U'|' || is_white_space(character);
}

const auto& function_key(CastStep step) {
  return FKEY_SCAN_MAP.at(static_cast<std::size_t>(step));
}

}  // namespace

CastSequence default_cast_sequence() {
  return {CastStep::F2, CastStep::F5, CastStep::F9, CastStep::F6, CastStep::F1};
}

std::optional<CastStep> parse_cast_step(std::string_view text) {
  const std::string name = without(to_lower(trim(text)), " ");
  if (const auto key = parse_function_key(name)) return key;
  const bool on_self = std::ranges::find(ON_SELF_NAMES, without(name, "_-")) != ON_SELF_NAMES.end();
  return on_self ? std::optional(CastStep::OnSelf) : std::nullopt;
}

CastSequence parse_cast_sequence(std::string_view text) {
  CastSequence steps;
  std::u32string item;
  const auto end_item = [&] {
    if (const auto step = parse_cast_step(from_code_points(item))) steps.push_back(*step);
    item.clear();
  };
  const std::u32string characters = to_code_points(text);
  for (std::size_t i = 0; i < characters.size(); ++i) {
    const std::u32string_view pair = std::u32string_view(characters).substr(i, 2);
    if (pair == U"->" || pair == U"=>") {
      end_item();
      ++i;
    } else if (separates_steps(characters[i])) {
      end_item();
    } else {
      item += characters[i];
    }
  }
  end_item();
  return steps;
}

CastSequence read_cast_sequence(const ConfigValue& value) {
  const auto* items = value.as<ConfigSequence>();
  if (!items) return parse_cast_sequence(read_text(value));
  CastSequence steps;
  for (const ConfigValue& item : *items) {
    if (const auto step = parse_cast_step(read_text(item))) steps.push_back(*step);
  }
  return steps;
}

std::string cast_step_label(CastStep step) {
  return step == CastStep::OnSelf ? std::string(ON_SELF_LABEL) : to_upper(function_key(step).first);
}

std::string cast_step_word(CastStep step) {
  return std::string(step == CastStep::OnSelf ? ON_SELF_WORD : function_key(step).first);
}

std::string join_cast_steps(const CastSequence& steps, std::string_view between) {
  std::string text;
  for (const CastStep step : steps) {
    if (!text.empty()) text += between;
    text += cast_step_label(step);
  }
  return text;
}

std::optional<int> cast_step_scan_code(CastStep step) {
  return step == CastStep::OnSelf ? std::nullopt : std::optional(function_key(step).second);
}

}  // namespace corvane
