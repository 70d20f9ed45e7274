#pragma once

#include <optional>

#include "screen/picture.h"

namespace corvane {

struct PixelSize {
  int width = 0;
  int height = 0;
  bool known() const { return width > 0 && height > 0; }
  bool operator==(const PixelSize&) const = default;
};

// A rectangle of the game's picture as the settings hold it.
struct RegionArea {
  double left = 0;
  double top = 0;
  double width = 0;
  double height = 0;
  // Of the picture's width and height; otherwise pixels of the picture on which the area was marked.
  bool in_fractions = true;
  bool operator==(const RegionArea&) const = default;
};

// Where the area lies in a picture of size `frame`. Pixels grow and shrink with it when it is known on which
// size they were `marked_on`. The result may lie outside.
PixelRect to_pixels(const RegionArea& area, PixelSize frame, PixelSize marked_on);
// As fractions of `frame` with as many decimals; as pixels when its size isn't known.
RegionArea to_area(const PixelRect& rect, PixelSize frame, int decimals = 6);

// Two ways into the picture. A region always stays: outside, it is pulled onto the edge.
PixelRect pull_into(PixelSize frame, const PixelRect& rect);
// A target is cut at the edges; nothing is left of one that lies left of or above the picture. One beyond its
// right or lower edge keeps the last column or row.
std::optional<PixelRect> cut_to(PixelSize frame, const PixelRect& rect);

std::optional<PixelRect> common_part(const PixelRect& one, const PixelRect& other);

}  // namespace corvane
