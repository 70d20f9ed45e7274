#pragma once

#include <string>
#include <vector>

#include "screen/picture.h"

// What is drawn over a picture, in its pixels. Whoever shows it does the drawing, since region names are
// Chinese.
namespace corvane {

struct OverlayColour {
  int red, green, blue;
  bool operator==(const OverlayColour&) const = default;
};
struct OverlayOutline {
  PixelRect rect;
  OverlayColour colour;
  int thickness = 1;
};
struct OverlayText {
  std::string text;
  int x, baseline;
  OverlayColour colour;
  int font_height = 13;
};
struct Overlay {
  std::vector<OverlayOutline> outlines;
  std::vector<OverlayText> texts;
};

}  // namespace corvane
