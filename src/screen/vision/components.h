#pragma once

#include <opencv2/imgproc.hpp>
#include <vector>

namespace corvane {

// What hangs together in a mask.
struct Component {
  cv::Rect box;
  int area;  // in pixels
};

struct Components {
  cv::Mat labels;                // for each pixel, which component it belongs to
  std::vector<Component> parts;  // by label; the first one is the ground
};

inline Components find_components(const cv::Mat& mask) {
  Components found;
  cv::Mat stats, centres;
  const int count = cv::connectedComponentsWithStats(mask, found.labels, stats, centres, 8);
  for (int i = 0; i < count; ++i) {
    const int* stat = stats.ptr<int>(i);
    found.parts.push_back(
        {{stat[cv::CC_STAT_LEFT], stat[cv::CC_STAT_TOP], stat[cv::CC_STAT_WIDTH], stat[cv::CC_STAT_HEIGHT]},
         stat[cv::CC_STAT_AREA]});
  }
  return found;
}

}  // namespace corvane
