#include "screen/reader/calibration.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text_utils.h"
#include "screen/reader/display_texts.h"

namespace corvane {
namespace {

constexpr std::size_t MOST_OVERLAY_LINES = 7;

std::string title(const NamedRect& region) {
  const std::string name = to_upper(trim(region.name));
  return name.empty() ? "ROI" : name;
}

OverlayColour colour_of(const NamedRect& region) {
  const std::string name = to_lower(trim(region.name));
  if (name == "ui") return {255, 220, 32};
  if (name == "battle") return {90, 255, 90};
  return {0, 180, 255};
}

bool has_size(const PixelRect& rect) {
  return rect.width > 0 && rect.height > 0;
}

}  // namespace

std::vector<std::string> calibration_lines(PixelSize frame, const std::vector<NamedRect>& regions) {
  std::vector<std::string> lines;
  if (!frame.known()) return lines;
  for (const NamedRect& region : regions) {
    const PixelRect& rect = region.rect;
    if (!has_size(rect)) continue;
    lines.push_back(fmt::format("{}: left={:.3f}, top={:.3f}, width={:.3f}, height={:.3f}", title(region),
                                double(rect.x) / frame.width, double(rect.y) / frame.height,
                                double(rect.width) / frame.width, double(rect.height) / frame.height));
  }
  return lines;
}

std::string calibration_text(const std::vector<std::string>& lines, std::string_view read_text,
                             std::size_t max_length) {
  std::string text = "ROI 校正：";
  for (std::size_t i = 0; i < std::min<std::size_t>(2, lines.size()); ++i) {
    if (const std::string line = trim(lines[i]); !line.empty()) text += "\n" + line;
  }
  if (!read_text.empty()) text += "\nTXT: " + cut_preview(read_text, std::max<std::size_t>(24, max_length));
  return text;
}

Overlay calibration_overlay(const std::vector<NamedRect>& regions, const std::vector<std::string>& lines,
                            std::string_view read_text) {
  Overlay overlay;
  for (const NamedRect& region : regions) {
    if (!has_size(region.rect)) continue;
    overlay.outlines.push_back({region.rect, colour_of(region), 2});
    overlay.texts.push_back(
        {title(region), region.rect.x + 4, std::max(16, region.rect.y + 18), colour_of(region)});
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
