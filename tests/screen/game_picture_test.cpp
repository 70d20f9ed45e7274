#include "screen/game_picture.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <stdexcept>

#include "platform/x_connection.h"

namespace corvane {
namespace {

// A window above all others, red with a green square at (10, 10).
class Marked {
 public:
  explicit Marked(const WindowRecord& place) : x_(platform::XConnection::open()) {
    window_ = show(x_->root(), place.left, place.top, place.width, place.height, 0xFF2010);
    show(window_, 10, 10, 20, 20, 0x10FF20);
  }
  ~Marked() {
    xcb_destroy_window(x_->get(), window_);
    x_->succeeded(xcb_no_operation_checked(x_->get()));
  }

 private:
  xcb_window_t show(xcb_window_t parent, int left, int top, int width, int height, std::uint32_t colour) {
    const xcb_window_t window = xcb_generate_id(x_->get());
    const std::uint32_t values[] = {colour, 1};  // the window manager leaves it where it is
    xcb_create_window(x_->get(), XCB_COPY_FROM_PARENT, window, parent, std::int16_t(left), std::int16_t(top),
                      std::uint16_t(width), std::uint16_t(height), 0, XCB_WINDOW_CLASS_INPUT_OUTPUT,
                      XCB_COPY_FROM_PARENT, XCB_CW_BACK_PIXEL | XCB_CW_OVERRIDE_REDIRECT, values);
    EXPECT_TRUE(x_->succeeded(xcb_map_window_checked(x_->get(), window)));
    return window;
  }

  std::shared_ptr<platform::XConnection> x_;
  xcb_window_t window_;
};

std::uint32_t colour_at(const Picture& picture, int x, int y) {
  const std::uint8_t* pixel = picture.at(x, y);
  return std::uint32_t(pixel[2] << 16 | pixel[1] << 8 | pixel[0]);
}

TEST(GamePicture, KeepsPlacesOfAWindowThatLeavesTheScreen) {
  const auto& screen = platform::XConnection::shared()->screen();
  const int right = screen.width_in_pixels, bottom = screen.height_in_pixels;
  platform::ScreenCamera camera;
  const struct {
    int left, top, width, height;
  } places[] = {
      {100, 80, 200, 100}, {300, 200, 401, 303}, {-15, -12, 120, 90}, {right - 50, bottom - 40, 200, 100}};
  for (const auto& place : places) {
    const WindowRecord window{1, place.left, place.top, place.width, place.height, "game"};
    const Marked marked(window);
    const Picture picture = take_game_picture(camera, window);
    ASSERT_EQ(picture.width(), place.width);
    ASSERT_EQ(picture.height(), place.height);
    EXPECT_EQ(colour_at(picture, 29, 29), 0x10FF20U);
    EXPECT_EQ(colour_at(picture, 30, 30), 0xFF2010U);
    const bool corner_hidden = place.left + place.width > right;
    EXPECT_EQ(colour_at(picture, place.width - 1, place.height - 1), corner_hidden ? 0U : 0xFF2010U);
  }
  EXPECT_TRUE(take_game_picture(camera, {1, right, 0, 100, 100, "game"}).empty());
}

TEST(GamePicture, TellsWhyThereIsNoCamera) {
  const std::string display = getenv("DISPLAY");
  setenv("DISPLAY", ":none", 1);
  std::string told;
  try {
    open_camera();
  } catch (const std::runtime_error& error) {
    told = error.what();
  }
  setenv("DISPLAY", display.c_str(), 1);
  EXPECT_EQ(told, "dxcam: no X display");
}

TEST(GamePicture, LaterPicturesLeaveEarlierOnesAlone) {
  platform::ScreenCamera camera;
  const WindowRecord place{1, 50, 50, 100, 100, "game"};
  const Marked marked(place);
  const Picture first = take_game_picture(camera, place);
  take_game_picture(camera, {1, 60, 60, 100, 100, "game"});
  EXPECT_EQ(colour_at(first, 10, 10), 0x10FF20U);
  EXPECT_EQ(colour_at(first, 9, 9), 0xFF2010U);
}

}  // namespace
}  // namespace corvane
