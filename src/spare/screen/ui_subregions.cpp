#include "spare/screen/ui_subregions.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "screen/regions/region_names.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

// An entry of the stored list with nothing but its name and area; what it doesn't say, `ui` does.
std::optional<ConfigMapping> reduced_entry(const ConfigMapping& stored, const PixelRect& ui) {
  const auto value = [&](std::string_view key) {
    const ConfigValue* found = stored.find(key);
    return found ? *found : ConfigValue();
  };
  const bool in_fractions = read_flag(value("use_ratio")).value_or(false);
  const auto side = [&](std::string_view key, int fallback) -> std::optional<double> {
    if (in_fractions) return stored.find(key) ? read_real(value(key)) : 0.0;  // as the reader takes it
    if (!read_truth(value(key))) return fallback;
    const auto whole = read_int(value(key));
    return whole ? std::optional<double>(*whole) : std::nullopt;
  };
  const auto left = side("left", ui.x);
  const auto top = side("top", ui.y);
  const auto width = side("width", 1);
  const auto height = side("height", 1);
  if (!left || !top || !width || !height) return std::nullopt;
  return named_entry(read_entry(value("name")), {*left, *top, *width, *height, in_fractions});
}

}  // namespace

ConfigSequence store_ui_subregions(const ConfigSequence& stored, const std::vector<RegionPick>& picks_in_ui,
                                   const PixelRect& ui) {
  ConfigSequence result;
  if (ui.width <= 0 || ui.height <= 0) return result;
  for (const std::string_view name : UI_SUBREGION_NAMES) {
    if (const PixelRect* pick = find_pick(picks_in_ui, name)) {
      const PixelRect rect = pull_into({ui.width, ui.height}, *pick);
      result.push_back(
          named_entry(name, to_area({ui.x + rect.x, ui.y + rect.y, rect.width, rect.height}, {})));
      continue;
    }
    // Of several entries with the same name the last one counts.
    const auto last = std::find_if(stored.rbegin(), stored.rend(), [&](const ConfigValue& item) {
      const auto* entry = item.as<ConfigMapping>();
      return entry && stored_name(*entry) == name;
    });
    if (last == stored.rend()) continue;
    if (auto kept = reduced_entry(*last->as<ConfigMapping>(), ui)) result.push_back(std::move(*kept));
  }
  return result;
}

ConfigMapping region_entry(const PixelRect& rect, PixelSize frame) {
  if (!frame.known()) return entry_for({0, 0, 1, 1, true});
  // At least one pixel of it lies inside.
  PixelRect visible = rect;
  visible.width = std::max({1, rect.width, 1 - rect.x});
  visible.height = std::max({1, rect.height, 1 - rect.y});
  return entry_for(to_area(*cut_to(frame, visible), frame, 4));
}

}  // namespace corvane
