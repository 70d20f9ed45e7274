#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "screen/regions/region_geometry.h"

// Tells the player where the regions lie on the game's window, as the fractions that the settings hold.
namespace corvane {

struct NamedRect {
  std::string name;
  PixelRect rect;

  std::string title() const;  // for the player
  bool has_size() const { return rect.width > 0 && rect.height > 0; }
};

// "UI: left=0.000, top=0.000, width=1.000, height=0.250" for each region that has a size.
std::vector<std::string> calibration_lines(PixelSize frame, const std::vector<NamedRect>& regions);
// For the panel: the first two lines, and the beginning of what was read.
std::string calibration_text(const std::vector<std::string>& lines, std::string_view read_text,
                             std::size_t max_length);

}  // namespace corvane
