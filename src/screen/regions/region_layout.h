#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "screen/regions/region_geometry.h"
#include "settings/config_manager.h"

// Where the reader reads, as the settings have it: an area with the game's panels (UI), which may be divided
// into subregions, and the battle field.
namespace corvane {

// How a picture is prepared for the engine.
struct ReadingLimits {
  int max_side = 1400;
  int max_variants = 1;
  bool operator==(const ReadingLimits&) const = default;
};

struct UiSubregion {
  std::string name;
  RegionArea area;  // of the whole picture, not of the UI area
  ReadingLimits limits;
  bool operator==(const UiSubregion&) const = default;
};

struct RegionLayout {
  std::optional<RegionArea> ui = RegionArea{0, 0, 1, 0.25};  // none when what the file says is no area
  ReadingLimits ui_limits;
  std::vector<UiSubregion> subregions;  // empty: the UI is read as one picture
  // The UI area is no more than a box around subregions that were marked one by one.
  bool ui_is_box_of_marks = false;

  std::optional<RegionArea> battle = RegionArea{0.05, 0.2, 0.9, 0.7};
  ReadingLimits battle_limits;
  bool battle_without_ui = true;  // what the UI covers doesn't belong to the battle field

  PixelSize marked_on;                 // the picture's size when areas in pixels were marked, if known
  std::optional<PixelRect> ui_window;  // the UI's place on that picture
};

// Throws std::invalid_argument when `max_side` or `max_variants` of a region is set to something that is no
// number. An area that can't be read is left out.
RegionLayout read_region_layout(const ConfigManager& settings);

// A name as players type it, of ASCII letters, digits, "_", "-" and Chinese characters only.
std::string clean_subregion_name(std::string_view name, std::string_view fallback);

}  // namespace corvane
