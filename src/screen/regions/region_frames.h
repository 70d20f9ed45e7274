#pragma once

#include <optional>
#include <vector>

#include "screen/regions/region_layout.h"
#include "screen/regions/screen_region.h"

// Cuts a picture of the game into the regions that are read. Cuts share the picture's pixels.
namespace corvane {

struct FrameRegions {
  std::optional<ScreenRegion> ui;
  std::optional<ScreenRegion> battle;  // in a copy with the UI blanked out, where the UI lies over it
};
FrameRegions find_regions(const Picture& frame, const RegionLayout& layout);

// The subregions of the UI one by one, or `ui` itself when there are none. Never empty.
std::vector<ScreenRegion> find_ui_targets(const Picture& frame, const ScreenRegion& ui,
                                          const RegionLayout& layout);

}  // namespace corvane
