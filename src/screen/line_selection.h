#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "screen/ocr_line.h"
#include "settings/config_value.h"

// Which of the lines that were read are shown.
namespace corvane {

enum class ReadMode {
  AllText,
  BestLine,  // the one line that fits the player's keywords best
};
ReadMode read_mode(const ConfigValue& setting);  // all text unless it says "motion_best"

struct LineFilter {
  double min_score = 0.55;
  // Good enough for lines with ASCII letters, digits or symbols, which the engine is less sure of.
  std::optional<double> relaxed_min_score;
  std::size_t max_lines = 12;  // 0 counts as 1
};
// The first lines that pass, each text once.
std::vector<OcrLine> select_lines(const std::vector<OcrLine>& lines, const LineFilter& filter);
std::string join_texts(const std::vector<OcrLine>& lines, std::string_view joiner);
double mean_score(const std::vector<OcrLine>& lines);  // 0 for no lines

// In lower case. One text instead of a list is one keyword.
std::vector<std::string> read_keywords(const ConfigValue& setting);
// The line with the most keywords; among those, and when no line has any, the one with the best score.
std::optional<OcrLine> pick_line(const std::vector<OcrLine>& lines, const std::vector<std::string>& keywords,
                                 double min_score);

}  // namespace corvane
