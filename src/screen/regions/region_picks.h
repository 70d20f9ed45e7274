#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "screen/regions/region_geometry.h"
#include "settings/config_tree.h"

// Turns rectangles that the player drew on a picture of the game into settings. They are kept as fractions
// of the picture, so that they fit a window of any size.
namespace corvane {

// How the settings write down a region.
ConfigMapping entry_for(const RegionArea& area);
ConfigMapping named_entry(std::string_view name, const RegionArea& area);
std::string stored_name(const ConfigMapping& entry);  // empty when it has none

struct RegionPick {
  std::string name;
  PixelRect rect;  // without an area: not marked
};
// Null when nothing was marked under the name.
const PixelRect* find_pick(const std::vector<RegionPick>& picks, std::string_view name);

// The whole UI as one region; the battle field is then what lies outside.
SettingUpdates store_ui_region(const PixelRect& rect, PixelSize frame);

struct MainRegionPicks {
  SettingUpdates settings;  // empty when no region of the UI was marked
  int ui_regions = 0;
  bool battle = false;
};
// For picks under the names of region_names.h, on a picture of size `frame`. Regions that aren't among them
// keep what an earlier pick stored.
MainRegionPicks store_main_regions(const std::vector<RegionPick>& picks, PixelSize frame);

// The stored list of subregions with one more, or with this one in the place of those of its name. Other
// entries stay as they are.
ConfigSequence store_subregion(const ConfigSequence& stored, std::string_view name, const PixelRect& rect,
                               PixelSize frame);

}  // namespace corvane
