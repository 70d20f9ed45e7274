#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "screen/ocr_line.h"
#include "settings/config_value.h"

// Mends what the engine regularly gets wrong.
namespace corvane {

struct TextReplacement {
  std::string from;  // never empty
  std::string to;
  bool operator==(const TextReplacement&) const = default;
};

struct TextCorrections {
  bool common = true;                         // "50¥" for "50%", "LEO" for "LEV"
  std::vector<TextReplacement> replacements;  // the player's own, one after the other
};

// Entries of the form `{from: A, to: B}` or `[A, B]`; others are skipped.
std::vector<TextReplacement> read_text_replacements(const ConfigValue& setting);

std::string correct_text(std::string text, const TextCorrections& corrections);
std::vector<OcrLine> correct_lines(std::vector<OcrLine> lines, const TextCorrections& corrections);

}  // namespace corvane
