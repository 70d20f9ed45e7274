#include "spare/screen/calibration_overlay.h"

#include <algorithm>

#include "base/text_utils.h"
#include "screen/reader/display_texts.h"

namespace corvane {
namespace {

constexpr std::size_t MOST_OVERLAY_LINES = 7;

OverlayColour colour_of(const NamedRect& region) {
  const std::string name = to_lower(trim(region.name));
  if (name == "ui") return {255, 220, 32};
  if (name == "battle") return {90, 255, 90};
  return {0, 180, 255};
}

}  // namespace

Overlay calibration_overlay(const std::vector<NamedRect>& regions, const std::vector<std::string>& lines,
                            std::string_view read_text) {
  Overlay overlay;
  for (const NamedRect& region : regions) {
    if (!region.has_size()) continue;
    overlay.outlines.push_back({region.rect, colour_of(region), 2});
    overlay.texts.push_back(
        {region.title(), region.rect.x + 4, std::max(16, region.rect.y + 18), colour_of(region)});
  }
  std::vector<std::string> shown = lines;
  if (!read_text.empty()) shown.push_back("TXT: " + cut_preview(read_text, 90));
  shown.resize(std::min(shown.size(), MOST_OVERLAY_LINES));
  for (std::size_t i = 0; i < shown.size(); ++i) {
    overlay.texts.push_back({shown[i], 10, 24 + 20 * int(i), {255, 255, 255}});
  }
  return overlay;
}

}  // namespace corvane
