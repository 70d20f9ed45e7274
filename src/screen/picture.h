#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace corvane {

// A rectangle in the pixels of a picture.
struct PixelRect {
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;
  bool operator==(const PixelRect&) const = default;
};

// Pixels of 8 bits a channel: grey (1 channel) or blue, green, red (3). Copies and cuts share the pixels,
// and keep them alive; so whoever writes does it into a picture of his own (`copy`).
class Picture {
 public:
  Picture() = default;                           // no picture
  Picture(int width, int height, int channels);  // all black
  // Takes the pixels, row by row without gaps.
  Picture(int width, int height, int channels, std::vector<std::uint8_t> pixels);

  bool empty() const { return width_ <= 0 || height_ <= 0; }
  int width() const { return width_; }
  int height() const { return height_; }
  int channels() const { return channels_; }
  std::size_t stride() const { return stride_; }  // bytes from one row to the next

  const std::uint8_t* row(int y) const { return first_ + std::size_t(y) * stride_; }
  std::uint8_t* row(int y) { return first_ + std::size_t(y) * stride_; }
  const std::uint8_t* at(int x, int y) const { return row(y) + std::size_t(x) * std::size_t(channels_); }
  std::uint8_t* at(int x, int y) { return row(y) + std::size_t(x) * std::size_t(channels_); }

  // The part under `area`, as far as it lies inside; it shares its pixels with this picture.
  Picture cut(const PixelRect& area) const;
  Picture copy() const;
  // Whether both show the same; where the pixels lie doesn't matter.
  bool operator==(const Picture& other) const;

 private:
  std::shared_ptr<std::vector<std::uint8_t>> pixels_;
  std::uint8_t* first_ = nullptr;
  std::size_t stride_ = 0;
  int width_ = 0;
  int height_ = 0;
  int channels_ = 0;
};

}  // namespace corvane
