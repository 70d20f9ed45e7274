#include "screen/reader/text_corrections.h"

#include <cstddef>
#include <optional>
#include <utility>

#include "base/text_pattern.h"
#include "base/text_utils.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::string replace_each(std::string_view text, const TextReplacement& replacement) {
  std::string result;
  while (true) {
    const auto found = text.find(replacement.from);
    result += text.substr(0, found);
    if (found == std::string_view::npos) return result;
    result += replacement.to;
    text.remove_prefix(found + replacement.from.size());
  }
}

// `false` and 0 stand for no text.
std::string plain_text(const ConfigValue* value) {
  return value && read_truth(*value) ? read_text(*value) : std::string();
}

std::optional<TextReplacement> read_replacement(const ConfigValue& item) {
  if (const auto* entry = item.as<ConfigMapping>()) {
    return TextReplacement{trim(plain_text(entry->find("from"))), plain_text(entry->find("to"))};
  }
  if (const auto* pair = item.as<ConfigSequence>(); pair && pair->size() >= 2) {
    return TextReplacement{trim(plain_text(&(*pair)[0])), plain_text(&(*pair)[1])};
  }
  return std::nullopt;
}

}  // namespace

std::vector<TextReplacement> read_text_replacements(const ConfigValue& setting) {
  std::vector<TextReplacement> replacements;
  const auto* items = setting.as<ConfigSequence>();
  for (const ConfigValue& item : items ? *items : ConfigSequence()) {
    auto replacement = read_replacement(item);
    if (replacement && !replacement->from.empty()) replacements.push_back(std::move(*replacement));
  }
  return replacements;
}

std::string correct_text(std::string text, const TextCorrections& corrections) {
  if (corrections.common) {
    static const TextPattern YEN_FOR_PERCENT("(?<=\\d)[¥￥]");
    // A word of its own: no letter, digit or "_" of any script touches it.
    static const TextPattern LEO_FOR_LEV("(?i)(?<![\\p{L}\\p{N}_])LEO(?![\\p{L}\\p{N}_])");
    text = LEO_FOR_LEV.replace_all(YEN_FOR_PERCENT.replace_all(text, "%"), "LEV");
  }
  for (const TextReplacement& replacement : corrections.replacements) text = replace_each(text, replacement);
  return text;
}

std::vector<OcrLine> correct_lines(std::vector<OcrLine> lines, const TextCorrections& corrections) {
  for (OcrLine& line : lines) line.text = correct_text(std::move(line.text), corrections);
  return lines;
}

}  // namespace corvane
