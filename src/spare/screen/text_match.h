#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "screen/ocr_line.h"

// Finds a text among the lines that were read, though the engine may have misread some of it.
namespace corvane {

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

}  // namespace corvane
