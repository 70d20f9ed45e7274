#include "screen/vision/frame_preparation.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>

#include "screen/vision/mat.h"

namespace corvane {
namespace {

constexpr int MIN_SIDE_LIMIT = 320;
constexpr int LARGEST_VARIANT = 2200;

Picture resized(const Picture& frame, int longer_side, int interpolation) {
  const double ratio = double(longer_side) / std::max(frame.width(), frame.height());
  const auto scaled = [ratio](int side) { return std::max(1, int(std::nearbyint(side * ratio))); };
  Picture result(scaled(frame.width()), scaled(frame.height()), frame.channels());
  const cv::Mat target = mat_of(result);
  cv::resize(mat_of(frame), target, target.size(), 0, 0, interpolation);
  return result;
}

}  // namespace

Picture shrink(const Picture& frame, int max_side) {
  const int limit = std::max(MIN_SIDE_LIMIT, max_side);
  if (frame.empty() || std::max(frame.width(), frame.height()) <= limit) return frame;
  return resized(frame, limit, cv::INTER_AREA);
}

Picture to_grey(const Picture& frame) {
  if (frame.empty() || frame.channels() < 3) return frame;
  Picture grey(frame.width(), frame.height(), 1);
  cv::cvtColor(mat_of(frame), mat_of(grey), cv::COLOR_BGR2GRAY);
  return grey;
}

Picture enlarge(const Picture& frame, double factor, int max_side) {
  if (frame.empty() || !(factor > 1.0)) return frame;
  const int side = std::max(frame.width(), frame.height());
  const double wanted = std::min(double(max_side), std::nearbyint(side * factor));
  if (wanted <= side) return frame;
  return resized(frame, int(wanted), cv::INTER_CUBIC);
}

std::vector<Picture> make_variants(const Picture& frame, const VariantOptions& options) {
  if (frame.empty()) return {};
  const Picture base = enlarge(frame, options.upscale_factor, LARGEST_VARIANT);
  if (options.max_variants <= 1) return {base};

  const Picture grey = to_grey(base);
  cv::Mat even;
  cv::createCLAHE(2.0, cv::Size(8, 8))->apply(mat_of(grey), even);
  Picture binary(base.width(), base.height(), 1);
  if (options.adaptive_threshold) {
    cv::adaptiveThreshold(even, mat_of(binary), 255, cv::ADAPTIVE_THRESH_GAUSSIAN_C, cv::THRESH_BINARY, 31,
                          15);
  } else {
    cv::threshold(even, mat_of(binary), 0, 255, cv::THRESH_BINARY | cv::THRESH_OTSU);
  }
  if (base.channels() < 3) return {base, binary};
  Picture coloured(base.width(), base.height(), 3);
  cv::cvtColor(mat_of(binary), mat_of(coloured), cv::COLOR_GRAY2BGR);
  return {base, coloured};
}

}  // namespace corvane
