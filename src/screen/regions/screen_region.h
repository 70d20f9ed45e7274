#pragma once

#include <optional>
#include <string>

#include "screen/picture.h"

namespace corvane {

// A part of the game's window that is read: the region "ui" or "battle", or a named target in the UI.
struct ScreenRegion {
  std::string name;
  Picture frame;                          // its pixels
  PixelRect rect;                         // where it lies in the window's frame
  std::optional<PixelRect> exclude_rect;  // in its own pixels: what stands there belongs to another region
  int max_side = 1400;                    // the longer side of what the engine gets
  int max_variants = 1;                   // how many preparations of it are read
};

}  // namespace corvane
