#include "screen/regions/region_preview.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "base/rounding.h"
#include "base/text_utils.h"
#include "log/logger.h"
#include "screen/line_selection.h"

namespace corvane {
namespace {

using Colour = std::array<double, 3>;  // blue, green, red
constexpr Colour GREEN{80, 210, 80};
constexpr Colour AMBER{0, 200, 255};
constexpr double TINT = 0.28;

void tint(Picture& canvas, const Picture& frame, const PixelRect& rect, const Colour& colour) {
  if (rect.width <= 0 || rect.height <= 0) return;
  const PixelRect filled{rect.x, rect.y, rect.width + 1, rect.height + 1};  // as far as its outline
  Picture to = canvas.cut(filled);
  const Picture from = frame.cut(filled);
  for (int y = 0; y < to.height(); ++y) {
    for (int x = 0; x < to.width(); ++x) {
      for (std::size_t i = 0; i < 3; ++i) {
        to.at(x, y)[i] = std::uint8_t(round_half_even(TINT * colour[i] + (1 - TINT) * from.at(x, y)[i]));
      }
    }
  }
}

}  // namespace

PreviewRegions preview_regions(PixelSize frame, const FrameRegions& regions) {
  const int top_quarter = std::max(1, int(round_half_even(frame.height * 0.25)));
  return {regions.ui ? regions.ui->rect : PixelRect{0, 0, frame.width, top_quarter},
          regions.battle ? regions.battle->rect : PixelRect{0, 0, frame.width, frame.height}};
}

std::string read_preview(const ScreenRegion& region, const Vision& vision, TextEngine& engine,
                         double min_score, std::stop_token stop) {
  if (region.frame.empty()) return {};
  std::vector<OcrLine> lines;
  try {
    lines = engine.read(vision.shrink(region.frame, std::max(480, region.max_side)), std::move(stop));
  } catch (const std::exception& error) {
    logging::root.debug("預覽區域辨識失敗：{}", error.what());
    return {};
  }
  return trim(join_texts(
      select_lines(lines, {.min_score = min_score, .relaxed_min_score = {}, .max_lines = 3}), " | "));
}

Picture tint_regions(const Picture& frame, const std::optional<PixelRect>& battle,
                     const std::vector<PixelRect>& ui) {
  Picture canvas = frame.copy();
  if (battle) tint(canvas, frame, *battle, GREEN);
  for (const PixelRect& rect : ui) tint(canvas, frame, rect, AMBER);
  return canvas;
}

}  // namespace corvane
