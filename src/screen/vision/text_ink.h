#pragma once

#include <opencv2/core.hpp>
#include <vector>

#include "screen/vision/components.h"

namespace corvane {

// Game text is drawn over a moving world, but each piece of it in one bright colour and with thin strokes:
// that tells it from the rest.
using Colour = cv::Vec3f;  // blue, green, red

// As it strikes the eye: pure red and blue are dark, yet legible.
int brightness(const cv::Vec3b& pixel);

// How far each pixel of a coloured picture stands out as part of a thin bright stroke.
cv::Mat find_strokes(const cv::Mat& picture);

// The text in a part of the picture, black on white; each column has its own colour. The edges of letters let
// the world through.
cv::Mat draw_ink(const cv::Mat& picture, const cv::Mat& strokes, const std::vector<Colour>& colours);

constexpr int SMALLEST_TEXT = 7, LARGEST_TEXT = 48;  // height in pixels

// The strokes in one of the picture's common colours.
struct Ink {
  Colour colour;
  cv::Mat letters;               // a mask of those that show the colour in full somewhere
  std::vector<Component> faint;  // the others: thin parts of letters, or the world shining in a like colour
};
std::vector<Ink> find_inks(const cv::Mat& picture, const cv::Mat& strokes);

}  // namespace corvane
