#include "screen/vision/motion.h"

#include <algorithm>
#include <limits>
#include <opencv2/imgproc.hpp>

#include "screen/vision/frame_preparation.h"
#include "screen/vision/mat.h"

namespace corvane {
namespace {

bool same_shape(const Picture& a, const Picture& b) {
  return a.width() == b.width() && a.height() == b.height() && a.channels() == b.channels();
}

}  // namespace

Picture change_probe(const Picture& frame) {
  if (frame.empty()) return {};
  const Picture grey = to_grey(frame);
  Picture probe(std::clamp(frame.width(), 32, 160), std::clamp(frame.height(), 18, 90), grey.channels());
  const cv::Mat target = mat_of(probe);
  cv::resize(mat_of(grey), target, target.size(), 0, 0, cv::INTER_AREA);
  return probe;
}

double change_score(const Picture& current, const Picture& previous) {
  if (current.empty() || !same_shape(current, previous)) return std::numeric_limits<double>::infinity();
  cv::Mat difference;
  cv::absdiff(mat_of(current), mat_of(previous), difference);
  // Where they differ most: one digit of a bar is next to nothing of the whole.
  double most = 0;
  cv::minMaxLoc(difference, nullptr, &most);
  return most;
}

Motion detect_motion(const Picture& previous, const Picture& frame, const MotionOptions& options) {
  if (frame.empty()) return {};
  Motion motion{Picture(frame.width(), frame.height(), 1), {}};
  // Blurred, so that single noisy pixels don't count.
  cv::GaussianBlur(mat_of(to_grey(frame)), mat_of(motion.grey), cv::Size(5, 5), 0);
  if (!same_shape(previous, motion.grey)) return motion;

  cv::Mat changed;
  cv::absdiff(mat_of(previous), mat_of(motion.grey), changed);
  cv::threshold(changed, changed, std::max(1, options.diff_threshold), 255, cv::THRESH_BINARY);
  cv::dilate(changed, changed, {}, {-1, -1}, 2);  // one moving thing stays one
  std::vector<std::vector<cv::Point>> outlines;
  cv::findContours(changed, outlines, cv::RETR_EXTERNAL, cv::CHAIN_APPROX_SIMPLE);
  for (const auto& outline : outlines) {
    const double area = cv::contourArea(outline);
    if (area < options.min_area || area > options.max_area) continue;
    const cv::Rect box = cv::boundingRect(outline);
    motion.moved.push_back({box.x, box.y, box.width, box.height});
  }
  std::stable_sort(motion.moved.begin(), motion.moved.end(), [](const PixelRect& a, const PixelRect& b) {
    return std::int64_t{a.width} * a.height > std::int64_t{b.width} * b.height;
  });
  return motion;
}

}  // namespace corvane
