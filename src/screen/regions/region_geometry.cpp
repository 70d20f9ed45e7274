#include "screen/regions/region_geometry.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "base/rounding.h"

namespace corvane {
namespace {

// Far outside every picture, and still two of them add up to an int.
constexpr double FAR_OUTSIDE = 1e9;

int whole_pixels(double value) {
  return static_cast<int>(round_half_even(std::clamp(value, -FAR_OUTSIDE, FAR_OUTSIDE)));
}

// Rounds the exact value; a product with a power of ten would already be off.
double round_to(double value, int decimals) {
  const std::string text = fmt::format("{:.{}f}", value, decimals);
  double rounded = 0;
  std::from_chars(text.data(), text.data() + text.size(), rounded);
  return rounded;
}

}  // namespace

PixelRect to_pixels(const RegionArea& area, PixelSize frame, PixelSize marked_on) {
  // The product comes before the quotient, so that a size that didn't change changes nothing.
  const auto scale = [&](double value, int size, int marked_size) {
    if (area.in_fractions) return whole_pixels(value * size);
    return whole_pixels(marked_on.known() ? value * size / marked_size : value);
  };
  return {scale(area.left, frame.width, marked_on.width), scale(area.top, frame.height, marked_on.height),
          scale(area.width, frame.width, marked_on.width),
          scale(area.height, frame.height, marked_on.height)};
}

RegionArea to_area(const PixelRect& rect, PixelSize frame, int decimals) {
  if (!frame.known()) return {double(rect.x), double(rect.y), double(rect.width), double(rect.height), false};
  const auto fraction = [&](int part, int whole) { return round_to(double(part) / whole, decimals); };
  return {fraction(rect.x, frame.width), fraction(rect.y, frame.height), fraction(rect.width, frame.width),
          fraction(rect.height, frame.height), true};
}

PixelRect pull_into(PixelSize frame, const PixelRect& rect) {
  const int x = std::clamp(rect.x, 0, frame.width - 1);
  const int y = std::clamp(rect.y, 0, frame.height - 1);
  return {x, y, std::clamp(rect.width, 1, frame.width - x), std::clamp(rect.height, 1, frame.height - y)};
}

std::optional<PixelRect> cut_to(PixelSize frame, const PixelRect& rect) {
  const int x = std::clamp(rect.x, 0, frame.width - 1);
  const int y = std::clamp(rect.y, 0, frame.height - 1);
  const int right = std::min(frame.width, rect.x + rect.width);
  const int bottom = std::min(frame.height, rect.y + rect.height);
  if (right <= x || bottom <= y) return std::nullopt;
  return PixelRect{x, y, right - x, bottom - y};
}

std::optional<PixelRect> common_part(const PixelRect& one, const PixelRect& other) {
  const int left = std::max(one.x, other.x);
  const int top = std::max(one.y, other.y);
  const int right = std::min(one.x + one.width, other.x + other.width);
  const int bottom = std::min(one.y + one.height, other.y + other.height);
  if (right <= left || bottom <= top) return std::nullopt;
  return PixelRect{left, top, right - left, bottom - top};
}

}  // namespace corvane
