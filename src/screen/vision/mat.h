#pragma once

#include <opencv2/core.hpp>

#include "screen/picture.h"

namespace corvane {

// The picture's own pixels in OpenCV's dress; it mustn't outlive the picture, nor be written to when the
// picture is someone else's.
inline cv::Mat mat_of(const Picture& picture) {
  if (picture.empty()) return {};
  return {picture.height(), picture.width(), CV_8UC(picture.channels()),
          const_cast<std::uint8_t*>(picture.row(0)), picture.stride()};
}

}  // namespace corvane
