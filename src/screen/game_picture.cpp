#include "screen/game_picture.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace corvane {

std::unique_ptr<platform::ScreenCamera> open_camera() {
  try {
    return std::make_unique<platform::ScreenCamera>();
  } catch (const std::exception& error) {
    throw std::runtime_error(std::string("dxcam: ") + error.what());
  }
}

Picture take_game_picture(platform::ScreenCamera& camera, const WindowRecord& window) {
  auto shown = camera.take({window.left, window.top, window.left + window.width, window.top + window.height});
  if (!shown) return {};
  const Picture visible(shown->width, shown->height, 3, std::move(shown->pixels));
  if (visible.width() == window.width && visible.height() == window.height) return visible;

  Picture whole(window.width, window.height, 3);
  for (int y = 0; y < visible.height(); ++y) {
    std::copy_n(visible.row(y), visible.stride(),
                whole.at(shown->left - window.left, shown->top - window.top + y));
  }
  return whole;
}

}  // namespace corvane
