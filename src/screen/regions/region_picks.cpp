#include "screen/regions/region_picks.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "base/rounding.h"
#include "screen/regions/region_layout.h"
#include "screen/regions/region_names.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::string_view REGIONS = "screen_info.ocr.regions";
constexpr std::string_view UI_WINDOW = "screen_info.ocr.ui_window_rect";

const PixelRect* find_pick(const std::vector<RegionPick>& picks, std::string_view name) {
  const auto pick = std::ranges::find(picks, name, &RegionPick::name);
  const bool marked = pick != picks.end() && pick->rect.width > 0 && pick->rect.height > 0;
  return marked ? &pick->rect : nullptr;
}

// Pixels are stored as whole numbers.
ConfigMapping entry_for(const RegionArea& area) {
  const auto side = [&](double value) {
    return area.in_fractions ? ConfigValue(value) : ConfigValue(round_half_even(value));
  };
  return {{"left", side(area.left)},
          {"top", side(area.top)},
          {"width", side(area.width)},
          {"height", side(area.height)},
          {"use_ratio", area.in_fractions}};
}

ConfigMapping named_entry(std::string_view name, const RegionArea& area) {
  ConfigMapping entry{{"name", std::string(name)}};
  for (const auto& [key, value] : entry_for(area)) entry.set(key, value);
  return entry;
}

void add_ui_window(SettingUpdates& updates, const PixelRect& rect) {
  updates.emplace_back(fmt::format("{}.left", UI_WINDOW), rect.x);
  updates.emplace_back(fmt::format("{}.top", UI_WINDOW), rect.y);
  updates.emplace_back(fmt::format("{}.width", UI_WINDOW), rect.width);
  updates.emplace_back(fmt::format("{}.height", UI_WINDOW), rect.height);
}

void add_region(SettingUpdates& updates, std::string_view name, const RegionArea& area) {
  for (const auto& [key, value] : entry_for(area)) {
    updates.emplace_back(fmt::format("{}.{}.{}", REGIONS, name, *key.as<std::string>()), value);
  }
}

// The box as the stored, rounded fractions give it.
PixelRect box_around(const std::vector<RegionArea>& areas, PixelSize frame) {
  double left = std::numeric_limits<double>::infinity(), top = left, right = -left, bottom = -left;
  for (const RegionArea& area : areas) {
    left = std::min(left, area.left);
    top = std::min(top, area.top);
    right = std::max(right, area.left + area.width);
    bottom = std::max(bottom, area.top + area.height);
  }
  const bool in_fractions = frame.known();
  const PixelRect edges = to_pixels({left, top, right, bottom, in_fractions}, frame, {});
  return {edges.x, edges.y, std::max(1, edges.width - edges.x), std::max(1, edges.height - edges.y)};
}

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

std::string stored_name(const ConfigMapping& entry) {
  const ConfigValue* name = entry.find("name");
  return name ? read_entry(*name) : std::string();
}

}  // namespace

SettingUpdates store_ui_region(const PixelRect& rect, PixelSize frame) {
  SettingUpdates updates;
  add_region(updates, "ui", to_area(rect, frame));
  add_ui_window(updates, rect);
  updates.emplace_back(fmt::format("{}.battle.from_non_ui", REGIONS), true);
  return updates;
}

MainRegionPicks store_main_regions(const std::vector<RegionPick>& picks, PixelSize frame) {
  MainRegionPicks result;
  SettingUpdates regions;
  std::vector<RegionArea> areas;
  for (const std::string_view name : UI_SUBREGION_NAMES) {
    if (const PixelRect* rect = find_pick(picks, name)) {
      areas.push_back(to_area(*rect, frame));
      add_region(regions, name, areas.back());
    }
  }
  if (areas.empty()) return result;
  result.ui_regions = static_cast<int>(areas.size());
  if (const PixelRect* rect = find_pick(picks, BATTLE_REGION_NAME)) {
    add_region(regions, BATTLE_REGION_NAME, to_area(*rect, frame));
    result.battle = true;
  }

  result.settings = {{"screen_info.ocr.ui_split_into_primary_regions", true}};
  add_ui_window(result.settings, box_around(areas, frame));
  result.settings.insert(result.settings.end(), regions.begin(), regions.end());
  return result;
}

ConfigSequence store_subregion(const ConfigSequence& stored, std::string_view name, const PixelRect& rect,
                               PixelSize frame) {
  const bool marked = rect.width > 0 && rect.height > 0;
  const std::string clean_name = clean_subregion_name(name, "custom");
  const ConfigMapping subregion = named_entry(clean_name, to_area(rect, frame));
  ConfigSequence result;
  bool replaced = false;
  for (const ConfigValue& item : stored) {
    const auto* entry = item.as<ConfigMapping>();
    if (!entry) continue;
    const bool same = marked && clean_subregion_name(stored_name(*entry), "") == clean_name;
    result.push_back(same ? subregion : *entry);
    replaced = replaced || same;
  }
  if (marked && !replaced) result.push_back(subregion);
  return result;
}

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
