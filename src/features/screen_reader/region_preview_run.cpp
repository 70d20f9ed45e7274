#include "features/screen_reader/region_preview_run.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cstddef>
#include <optional>
#include <set>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "base/text_utils.h"
#include "screen/regions/region_frames.h"
#include "screen/regions/region_preview.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr OverlayColour AMBER{255, 200, 0};
constexpr OverlayColour GREY{120, 120, 120};
constexpr OverlayColour GREEN{40, 180, 40};
constexpr OverlayColour LIGHT_GREY{140, 140, 140};
constexpr int BATTLE_FONT_HEIGHT = 18;
constexpr std::size_t MOST_HITS_TOLD = 8;

struct PreviewedRegion {
  ScreenRegion region;
  bool has_text = false;
};

struct Preview {
  std::vector<PreviewedRegion> targets = {};  // subregions of the UI
  std::optional<ScreenRegion> battle;
  PixelRect battle_rect;
  bool battle_has_text = false;
  bool battle_without_ui = true;
};

Preview find_previewed(const Picture& picture, const RegionLayout& layout) {
  const FrameRegions regions = find_regions(picture, layout);
  Preview preview{.battle = regions.battle,
                  .battle_rect = preview_regions({picture.width(), picture.height()}, regions).battle,
                  .battle_without_ui = layout.battle_without_ui};
  if (!regions.ui || layout.subregions.empty()) return preview;
  for (ScreenRegion& target : find_ui_targets(picture, *regions.ui, layout)) {
    // That is the whole UI, in place of subregions that lie off the picture.
    if (to_lower(target.name) != "ui") preview.targets.push_back({std::move(target)});
  }
  return preview;
}

void read(Preview& preview, const OpenedTextEngine& opened, double min_score, const std::stop_token& stop) {
  const auto has_text = [&](const ScreenRegion& region) {
    return !stop.stop_requested() &&
           !read_preview(region, *opened.vision, *opened.engine, min_score, stop).empty();
  };
  std::set<std::string_view> names;
  for (const PreviewedRegion& target : preview.targets) {
    if (has_text(target.region)) names.insert(target.region.name);
  }
  // Regions of one name are parts of the same thing.
  for (PreviewedRegion& target : preview.targets) target.has_text = names.contains(target.region.name);
  if (preview.battle) preview.battle_has_text = has_text(*preview.battle);
}

Overlay describe(const Preview& preview, int picture_height) {
  Overlay overlay;
  if (!preview.battle_without_ui) overlay.outlines.push_back({preview.battle_rect, GREEN, 2});
  for (std::size_t i = 0; i < preview.targets.size(); ++i) {
    const PixelRect& rect = preview.targets[i].region.rect;
    const OverlayColour colour = preview.targets[i].has_text ? AMBER : GREY;
    overlay.outlines.push_back({rect, colour});
    overlay.texts.push_back({fmt::format("R{}", i + 1), rect.x + 3, std::max(12, rect.y + 14), colour});
  }
  overlay.texts.push_back({fmt::format("BATTLE{}{}", preview.battle_has_text ? "*" : "",
                                       preview.battle_without_ui ? "(non-UI)" : ""),
                           10, std::max(24, picture_height - 16),
                           preview.battle_has_text ? GREEN : LIGHT_GREY, BATTLE_FONT_HEIGHT});
  return overlay;
}

std::string summarize(const Preview& preview) {
  if (preview.targets.empty()) return "區域預覽完成（未啟用 UI 主區或無有效主區）";
  std::vector<std::string> hits;
  for (std::size_t i = 0; i < preview.targets.size() && hits.size() < MOST_HITS_TOLD; ++i) {
    const auto& [region, has_text] = preview.targets[i];
    if (has_text) hits.push_back(fmt::format("R{}={}", i + 1, region.name));
  }
  return fmt::format("區域預覽完成（UI命中：{}；戰鬥：{}）",
                     hits.empty() ? "無" : fmt::format("{}", fmt::join(hits, " | ")),
                     preview.battle_has_text ? "命中" : "無");
}

double read_min_score(const ConfigManager& settings) {
  const auto score = read_real(settings.get("screen_info.ocr.min_score", 0.45));
  if (!score) throw std::invalid_argument("screen_info.ocr.min_score is no number");
  return *score;
}

}  // namespace

Status show_region_preview(const Picture& picture, const ConfigManager& settings,
                           const OpenEngine& open_engine, RegionWindows& windows,
                           const std::stop_token& stop) {
  const double min_score = read_min_score(settings);
  Preview preview = find_previewed(picture, read_region_layout(settings));
  const OpenedTextEngine opened = open_engine({});
  if (opened.engine) read(preview, opened, min_score, stop);
  if (stop.stop_requested()) return muted("已停止");

  std::vector<PixelRect> with_text;
  for (const auto& [region, has_text] : preview.targets) {
    if (has_text) with_text.push_back(region.rect);
  }
  const auto battle = preview.battle_has_text ? std::optional(preview.battle_rect) : std::nullopt;
  windows.show_picture(tint_regions(picture, battle, with_text), describe(preview, picture.height()), stop);
  if (!opened.engine) {
    return danger(fmt::format("區域預覽完成（OCR 初始化失敗：{}）", describe_engine_failure(opened.error)));
  }
  return info(summarize(preview));
}

}  // namespace corvane
