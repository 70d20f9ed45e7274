#pragma once

#include <string>

namespace corvane {

// Where a text stands, in pixels of the picture that was handed to the engine.
struct TextBox {
  double left = 0;
  double top = 0;
  double right = 0;
  double bottom = 0;
  bool operator==(const TextBox&) const = default;
};

inline bool overlap(const TextBox& one, const TextBox& other) {
  return one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom;
}

// One line of text that was read off a picture.
struct OcrLine {
  std::string text;  // trimmed, never empty
  double score = 0;  // how sure the engine is, 0 to 1
  TextBox box;
  std::string ui_region;  // the UI target that it was read from; empty for none
  bool operator==(const OcrLine&) const = default;
};

}  // namespace corvane
