#pragma once

#include <vector>

#include "screen/regions/region_picks.h"

namespace corvane {

// The stored list reduced to the UI's own subregions, with those that were marked anew inside `ui`.
ConfigSequence store_ui_subregions(const ConfigSequence& stored, const std::vector<RegionPick>& picks_in_ui,
                                   const PixelRect& ui);

// One region's entry for a rectangle that may lie partly or wholly outside the picture.
ConfigMapping region_entry(const PixelRect& rect, PixelSize frame);

}  // namespace corvane
