#pragma once

#include <memory>
#include <string>

#include "game/window_search.h"
#include "platform/screen_camera.h"
#include "screen/picture.h"

namespace corvane {

// Throws std::runtime_error when the screen can't be read.
std::unique_ptr<platform::ScreenCamera> open_camera();

// What the screen shows at the game's window: as large as its client area and black where that leaves the
// screen, so that every place in it keeps its coordinates. Empty when nothing of it is on the screen. Throws
// std::runtime_error when the screen is lost.
Picture take_game_picture(platform::ScreenCamera& camera, const WindowRecord& window);

}  // namespace corvane
