#pragma once

#include <algorithm>
#include <stop_token>
#include <utility>
#include <vector>

#include "screen/ocr_line.h"
#include "screen/picture.h"

namespace corvane {

// Reads the text in a picture. Takes coloured pictures: text is told from the game behind it by its
// colour. One engine serves one thread at a time; others wait.
class TextEngine {
 public:
  virtual ~TextEngine() = default;
  // The lines from top to bottom; after a stop, those that were read until then. Throws std::exception when
  // the engine fails.
  virtual std::vector<OcrLine> read(const Picture& picture, std::stop_token stop) = 0;
  // Only the lines beside those that are `known`. An engine that finds lines before it reads them can save
  // the time for the others.
  virtual std::vector<OcrLine> read_beside(const std::vector<TextBox>& known, const Picture& picture,
                                           std::stop_token stop) {
    std::vector<OcrLine> lines = read(picture, std::move(stop));
    std::erase_if(lines, [&](const OcrLine& line) {
      return std::ranges::any_of(known, [&](const TextBox& box) { return overlap(line.box, box); });
    });
    return lines;
  }
};

}  // namespace corvane
