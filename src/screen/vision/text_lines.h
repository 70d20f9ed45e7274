#pragma once

#include <opencv2/core.hpp>
#include <vector>

#include "screen/picture.h"

namespace corvane {

// A line of text lifted off the game behind it.
struct TextLinePicture {
  cv::Mat ink;    // grey, black on white, with a narrow border
  PixelRect box;  // the text in the picture that it was taken from
};

// The lines of text in a coloured or grey picture, from top to bottom. Game text is drawn over a moving
// world, but each piece of it in one bright colour and with thin strokes: that tells it from the rest.
std::vector<TextLinePicture> find_text_lines(const Picture& picture);

}  // namespace corvane
