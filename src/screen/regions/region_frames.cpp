#include "screen/regions/region_frames.h"

#include <algorithm>
#include <cstddef>
#include <string>

namespace corvane {
namespace {

PixelSize size_of(const Picture& picture) {
  return {picture.width(), picture.height()};
}

std::optional<ScreenRegion> find_region(std::string name, const Picture& frame,
                                        const std::optional<RegionArea>& area, const ReadingLimits& limits,
                                        PixelSize marked_on) {
  if (!area || frame.empty()) return std::nullopt;
  const PixelSize size = size_of(frame);
  const PixelRect rect = pull_into(size, to_pixels(*area, size, marked_on));
  return ScreenRegion{std::move(name), frame.cut(rect), rect,
                      std::nullopt,    limits.max_side, limits.max_variants};
}

Picture blanked(const Picture& picture, const PixelRect& area) {
  Picture copy = picture.copy();
  const auto row_bytes = static_cast<std::size_t>(area.width) * static_cast<std::size_t>(copy.channels());
  for (int y = area.y; y < area.y + area.height; ++y)
    std::fill_n(copy.at(area.x, y), row_bytes, std::uint8_t{0});
  return copy;
}

void leave_out_ui(ScreenRegion& battle, const std::optional<ScreenRegion>& ui, PixelSize frame,
                  const RegionLayout& layout) {
  if (!layout.battle_without_ui) return;
  if (!ui) {
    // Only the UI's place on an earlier picture is known: good for dropping lines, not for blanking.
    if (size_of(battle.frame) == frame) battle.exclude_rect = layout.ui_window;
    return;
  }
  const auto covered = common_part(battle.rect, ui->rect);
  if (!covered) return;
  // Subregions marked all around the battle field make a box that covers it whole; it isn't UI for that.
  if (layout.ui_is_box_of_marks && *covered == battle.rect) return;
  battle.exclude_rect =
      PixelRect{covered->x - battle.rect.x, covered->y - battle.rect.y, covered->width, covered->height};
  battle.frame = blanked(battle.frame, *battle.exclude_rect);
}

}  // namespace

FrameRegions find_regions(const Picture& frame, const RegionLayout& layout) {
  FrameRegions regions{find_region("ui", frame, layout.ui, layout.ui_limits, layout.marked_on),
                       find_region("battle", frame, layout.battle, layout.battle_limits, layout.marked_on)};
  if (regions.battle) leave_out_ui(*regions.battle, regions.ui, size_of(frame), layout);
  return regions;
}

std::vector<ScreenRegion> find_ui_targets(const Picture& frame, const ScreenRegion& ui,
                                          const RegionLayout& layout) {
  std::vector<ScreenRegion> targets;
  const PixelSize size = size_of(frame);
  for (const auto& [name, area, limits] : layout.subregions) {
    if (!size.known()) break;
    const PixelRect marked = to_pixels(area, size, layout.marked_on);
    if (marked.width <= 0 || marked.height <= 0) continue;
    if (const auto rect = cut_to(size, marked)) {
      targets.push_back({name, frame.cut(*rect), *rect, std::nullopt, limits.max_side, limits.max_variants});
    }
  }
  if (targets.empty()) targets.push_back(ui);
  return targets;
}

}  // namespace corvane
