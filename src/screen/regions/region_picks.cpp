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

}  // namespace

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

std::string stored_name(const ConfigMapping& entry) {
  const ConfigValue* name = entry.find("name");
  return name ? read_entry(*name) : std::string();
}

const PixelRect* find_pick(const std::vector<RegionPick>& picks, std::string_view name) {
  const auto pick = std::ranges::find(picks, name, &RegionPick::name);
  const bool marked = pick != picks.end() && pick->rect.width > 0 && pick->rect.height > 0;
  return marked ? &pick->rect : nullptr;
}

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

}  // namespace corvane
