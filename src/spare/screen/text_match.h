#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "screen/ocr_line.h"

// Finds a text among the lines that were read, though the engine may have misread some of it.
namespace corvane {

// The letters and digits of a text, Chinese ones among them, in lower case: readings of the same text differ
// most in blanks and punctuation.
std::string comparable_text(std::string_view text);

struct OcrTextMatch {
  std::string text;
  double confidence = 0;
  double match_score = 0;
  double final_score = 0;  // three quarters how well it matches, one quarter how sure the engine was
  double center_x = 0;     // in pixels of the picture that was read
  double center_y = 0;
};

// The line that matches best; among equals the first.
std::optional<OcrTextMatch> pick_best_match(const std::vector<OcrLine>& lines, std::string_view target,
                                            double min_confidence, double min_match_score);

// How well a candidate matches, 0 to 1, both given as `comparable_text`: 1 when it holds the whole target. It
// matters which of the two is the target.
double text_match_score(std::string_view target, std::string_view candidate);

// Without the lines whose text the UI shows, too, however it is punctuated.
std::vector<OcrLine> lines_not_in_ui(std::vector<OcrLine> battle_lines, const std::vector<OcrLine>& ui_lines);

}  // namespace corvane
