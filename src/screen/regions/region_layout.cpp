#include "screen/regions/region_layout.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <limits>
#include <stdexcept>

#include "base/text_utils.h"
#include "screen/regions/region_names.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::string_view UI_KEY = "ui";
constexpr std::string_view BATTLE_KEY = "battle";

ConfigMapping mapping_at(const ConfigMapping& parent, std::string_view key) {
  const ConfigValue* value = parent.find(key);
  const auto* mapping = value ? value->as<ConfigMapping>() : nullptr;
  return mapping ? *mapping : ConfigMapping();
}

ConfigValue value_at(const ConfigMapping& entry, std::string_view key, const ConfigValue& fallback) {
  const ConfigValue* value = entry.find(key);
  return value ? *value : fallback;
}

// What a missing key counts as comes from `fallback`; its unit is the caller's to read.
std::optional<RegionArea> read_area(const ConfigMapping& entry, const RegionArea& fallback,
                                    bool in_fractions) {
  const auto left = read_real(value_at(entry, "left", fallback.left));
  const auto top = read_real(value_at(entry, "top", fallback.top));
  const auto width = read_real(value_at(entry, "width", fallback.width));
  const auto height = read_real(value_at(entry, "height", fallback.height));
  if (!left || !top || !width || !height) return std::nullopt;
  return RegionArea{*left, *top, *width, *height, in_fractions};
}

bool marked_in_fractions(const ConfigMapping& entry) {
  return read_flag(value_at(entry, "use_ratio", false)).value_or(false);
}

int read_limit(const ConfigMapping& entry, std::string_view key, int fallback) {
  const ConfigValue value = value_at(entry, key, {});
  if (!read_truth(value)) return fallback;
  const auto limit = read_whole(value);
  if (!limit) throw std::invalid_argument(fmt::format("{} of a screen region is no number", key));
  return static_cast<int>(std::clamp<std::int64_t>(*limit, 0, std::numeric_limits<int>::max()));
}

ReadingLimits read_limits(const ConfigMapping& entry, const ReadingLimits& fallback) {
  return {read_limit(entry, "max_side", fallback.max_side),
          read_limit(entry, "max_variants", fallback.max_variants)};
}

std::vector<UiSubregion> read_subregions(const ConfigMapping& ui, const ReadingLimits& limits) {
  std::vector<UiSubregion> subregions;
  if (!read_flag(value_at(ui, "subregions_enabled", false)).value_or(false)) return subregions;
  const ConfigValue entries = value_at(ui, "subregions", {});
  const auto* items = entries.as<ConfigSequence>();
  if (!items) return subregions;
  for (std::size_t i = 0; i < items->size(); ++i) {
    const auto* entry = (*items)[i].as<ConfigMapping>();
    if (!entry) continue;
    const auto area = read_area(*entry, {0, 0, 0, 0}, marked_in_fractions(*entry));
    if (!area) continue;
    std::string name = read_entry(value_at(*entry, "name", {}));
    // The number is the entry's place in the file, so that it stays when another entry becomes unreadable.
    if (name.empty()) name = fmt::format("ui_sub_{}", i + 1);
    subregions.push_back({std::move(name), *area, read_limits(*entry, limits)});
  }
  return subregions;
}

// The areas that the player marked one by one lie beside "ui" and "battle", each under its own name.
std::vector<UiSubregion> read_marked_subregions(const ConfigMapping& regions, const ReadingLimits& limits) {
  std::vector<UiSubregion> marked;
  for (const std::string_view name : UI_SUBREGION_NAMES) {
    const ConfigMapping entry = mapping_at(regions, name);
    std::optional<RegionArea> area;
    if (marked_in_fractions(entry)) {
      area = read_area(entry, {0, 0, 0, 0}, true);
    } else {
      const auto left = read_int(value_at(entry, "left", 0));
      const auto top = read_int(value_at(entry, "top", 0));
      const auto width = read_int(value_at(entry, "width", 0));
      const auto height = read_int(value_at(entry, "height", 0));
      if (left && top && width && height) {
        area = RegionArea{double(*left), double(*top), double(*width), double(*height), false};
      }
    }
    if (area && area->width > 0 && area->height > 0) marked.push_back({std::string(name), *area, limits});
  }
  return marked;
}

// Areas in pixels can't be compared with fractions: a box around both kinds spans the fractions.
RegionArea box_around(const std::vector<UiSubregion>& subregions) {
  const bool in_fractions =
      std::ranges::any_of(subregions, [](const UiSubregion& item) { return item.area.in_fractions; });
  constexpr double FAR = std::numeric_limits<double>::infinity();
  double left = FAR, top = FAR, right = -FAR, bottom = -FAR;
  for (const auto& [name, area, limits] : subregions) {
    if (area.in_fractions != in_fractions) continue;
    left = std::min(left, area.left);
    top = std::min(top, area.top);
    right = std::max(right, area.left + area.width);
    bottom = std::max(bottom, area.top + area.height);
  }
  return {left, top, right - left, bottom - top, in_fractions};
}

bool has_marked_regions(const ConfigMapping& regions) {
  return regions.find(BATTLE_REGION_NAME) ||
         std::ranges::any_of(UI_SUBREGION_NAMES, [&](std::string_view name) { return regions.find(name); });
}

ConfigMapping battle_entry(const ConfigMapping& regions) {
  ConfigMapping battle = mapping_at(regions, BATTLE_KEY);
  if (!has_marked_regions(regions)) return battle;
  const ConfigMapping marked = mapping_at(regions, BATTLE_REGION_NAME);
  for (const char* key : {"left", "top", "width", "height", "use_ratio", "max_side", "max_variants"}) {
    if (const ConfigValue* value = marked.find(key)) battle.set(key, *value);
  }
  if (!battle.find("from_non_ui")) battle.set("from_non_ui", false);
  return battle;
}

std::optional<std::int64_t> read_window_side(const ConfigManager& settings, std::string_view side) {
  return read_whole(settings.get(fmt::format("screen_info.ocr.ui_window_rect.{}", side), 0));
}

void read_ui_window(const ConfigManager& settings, RegionLayout& layout) {
  constexpr std::int64_t LIMIT = 1'000'000;  // pixels that no picture has
  const auto left = read_window_side(settings, "left");
  const auto top = read_window_side(settings, "top");
  const auto width = read_window_side(settings, "width");
  const auto height = read_window_side(settings, "height");
  for (const auto& side : {left, top, width, height}) {
    if (!side || *side > LIMIT || *side < -LIMIT) return;
  }
  const PixelRect window{int(*left), int(*top), int(*width), int(*height)};
  // The UI stands at the picture's lower right edge; that's how its size is known.
  const PixelSize size{window.x + window.width, window.y + window.height};
  if (size.known()) layout.marked_on = size;
  if (window.x >= 0 && window.y >= 0 && window.width > 0 && window.height > 0) layout.ui_window = window;
}

}  // namespace

RegionLayout read_region_layout(const ConfigManager& settings) {
  RegionLayout layout;
  const ConfigMapping regions = settings.get_section("screen_info.ocr.regions");

  const ConfigMapping ui = mapping_at(regions, UI_KEY);
  layout.ui_limits = read_limits(ui, {});
  layout.subregions = read_marked_subregions(regions, layout.ui_limits);
  layout.ui_is_box_of_marks = !layout.subregions.empty();
  if (layout.ui_is_box_of_marks) {
    layout.ui = box_around(layout.subregions);
  } else {
    layout.ui = read_area(ui, *layout.ui, read_truth(value_at(ui, "use_ratio", true)));
    layout.subregions = read_subregions(ui, layout.ui_limits);
  }

  const ConfigMapping battle = battle_entry(regions);
  layout.battle = read_area(battle, *layout.battle, read_truth(value_at(battle, "use_ratio", true)));
  layout.battle_limits = read_limits(battle, {});
  layout.battle_without_ui = read_truth(value_at(battle, "from_non_ui", true));

  read_ui_window(settings, layout);
  return layout;
}

std::string clean_subregion_name(std::string_view name, std::string_view fallback) {
  std::u32string cleaned;
  bool in_gap = false;
  for (const char32_t character : to_code_points(trim(name))) {
    const bool allowed = (character >= U'0' && character <= U'9') ||
                         (character >= U'A' && character <= U'Z') ||
                         (character >= U'a' && character <= U'z') || character == U'_' || character == U'-' ||
                         (character >= 0x4E00 && character <= 0x9FFF);
    if (allowed) {
      cleaned += character;
    } else if (!in_gap) {
      cleaned += U'_';
    }
    in_gap = !allowed;
  }
  const auto first = cleaned.find_first_not_of(U'_');
  if (first == std::u32string::npos) return std::string(fallback);
  return from_code_points(
      std::u32string_view(cleaned).substr(first, cleaned.find_last_not_of(U'_') + 1 - first));
}

}  // namespace corvane
