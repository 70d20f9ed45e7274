#include "spare/screen/picture_search.h"

#include <opencv2/imgproc.hpp>

#include "screen/vision/frame_preparation.h"
#include "screen/vision/mat.h"

namespace corvane {
namespace {

// Pixels of the same picture differ a little from one graphics driver to the next; other pictures lie far
// below this.
constexpr double SAME_PICTURE = 0.95;

}  // namespace

std::optional<PixelRect> find_picture(const Picture& frame, const Picture& wanted, bool grey) {
  const Picture where = grey ? to_grey(frame) : frame, what = grey ? to_grey(wanted) : wanted;
  if (what.empty() || what.width() > where.width() || what.height() > where.height()) return std::nullopt;

  cv::Scalar mean, deviation;
  cv::meanStdDev(mat_of(what), mean, deviation);
  if (cv::norm(deviation) < 1.0) return std::nullopt;  // it would match everywhere

  cv::Mat likeness;
  cv::matchTemplate(mat_of(where), mat_of(what), likeness, cv::TM_CCOEFF_NORMED);
  double best = 0;
  cv::Point place;
  cv::minMaxLoc(likeness, nullptr, &best, nullptr, &place);
  if (!(best >= SAME_PICTURE)) return std::nullopt;
  return PixelRect{place.x, place.y, what.width(), what.height()};
}

}  // namespace corvane
