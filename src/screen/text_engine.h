#pragma once

#include <stop_token>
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
};

}  // namespace corvane
