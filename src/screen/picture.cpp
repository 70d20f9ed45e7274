#include "screen/picture.h"

#include <algorithm>
#include <utility>

namespace corvane {

Picture::Picture(int width, int height, int channels)
    : Picture(width, height, channels,
              std::vector<std::uint8_t>(std::size_t(width) * std::size_t(height) * std::size_t(channels))) {}

Picture::Picture(int width, int height, int channels, std::vector<std::uint8_t> pixels)
    : pixels_(std::make_shared<std::vector<std::uint8_t>>(std::move(pixels))),
      first_(pixels_->data()),
      stride_(std::size_t(width) * std::size_t(channels)),
      width_(width),
      height_(height),
      channels_(channels) {}

Picture Picture::cut(const PixelRect& area) const {
  const auto inside = [](std::int64_t value, int limit) {
    return int(std::clamp<std::int64_t>(value, 0, limit));
  };
  const int left = inside(area.x, width_), right = inside(std::int64_t{area.x} + area.width, width_);
  const int top = inside(area.y, height_), bottom = inside(std::int64_t{area.y} + area.height, height_);
  Picture part = *this;
  part.width_ = std::max(0, right - left);
  part.height_ = std::max(0, bottom - top);
  if (!part.empty()) part.first_ += std::size_t(top) * stride_ + std::size_t(left) * std::size_t(channels_);
  return part;
}

Picture Picture::copy() const {
  Picture own(width_, height_, channels_);
  for (int y = 0; y < height_; ++y) std::copy_n(row(y), own.stride_, own.row(y));
  return own;
}

bool Picture::operator==(const Picture& other) const {
  if (width_ != other.width_ || height_ != other.height_ || channels_ != other.channels_) return false;
  const std::size_t bytes = std::size_t(width_) * std::size_t(channels_);
  for (int y = 0; y < height_; ++y) {
    if (!std::equal(row(y), row(y) + bytes, other.row(y))) return false;
  }
  return true;
}

}  // namespace corvane
