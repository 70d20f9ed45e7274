#include "screen/reader/calibration.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text_utils.h"
#include "screen/reader/display_texts.h"

namespace corvane {

std::string NamedRect::title() const {
  const std::string shown = to_upper(trim(name));
  return shown.empty() ? "ROI" : shown;
}

std::vector<std::string> calibration_lines(PixelSize frame, const std::vector<NamedRect>& regions) {
  std::vector<std::string> lines;
  if (!frame.known()) return lines;
  for (const NamedRect& region : regions) {
    const PixelRect& rect = region.rect;
    if (!region.has_size()) continue;
    lines.push_back(fmt::format("{}: left={:.3f}, top={:.3f}, width={:.3f}, height={:.3f}", region.title(),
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

}  // namespace corvane
