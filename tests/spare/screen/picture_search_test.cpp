#include "spare/screen/picture_search.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace corvane {
namespace {

void fill(Picture part, std::uint8_t value) {
  for (int y = 0; y < part.height(); ++y) std::fill_n(part.row(y), 3 * part.width(), value);
}

TEST(PictureSearch, FindsAPictureButNoPlainOne) {
  Picture icon(12, 10, 3);
  fill(icon.cut({2, 2, 5, 6}), 220);
  Picture frame(200, 100, 3);
  fill(frame, 60);
  EXPECT_EQ(find_picture(frame, icon, true), std::nullopt);
  Picture place = frame.cut({70, 40, 12, 10});
  for (int y = 0; y < 10; ++y) std::copy_n(icon.row(y), icon.stride(), place.row(y));
  for (const bool grey : {true, false}) {
    EXPECT_EQ(find_picture(frame, icon, grey), (PixelRect{70, 40, 12, 10}));
    EXPECT_EQ(find_picture(frame, Picture(12, 10, 3), grey), std::nullopt) << "one colour";
    EXPECT_EQ(find_picture(icon, frame, grey), std::nullopt) << "larger than the frame";
  }
}

}  // namespace
}  // namespace corvane
