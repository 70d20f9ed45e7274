#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <stop_token>
#include <string_view>

#include "game/window_search.h"
#include "screen/picture.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/reader_settings.h"
#include "settings/config_manager.h"

namespace corvane {

// The desktop as the reader sees it, on one thread.
struct DesktopView {
  std::function<std::optional<WindowRecord>()> find_game_window;
  std::function<std::optional<WindowRecord>(const WindowRecord&)> measure_again;  // none: it is gone
  std::function<WindowHandle()> window_in_front;
  std::function<void(const WindowRecord&, const std::stop_token&)> bring_to_front = {};
  // Its client area; empty when the screen doesn't show it, minimised or beyond an edge. Both throw
  // std::exception when the screen can't be read.
  std::function<Picture(const WindowRecord&)> take_game_picture;
  std::function<Picture()> take_screen_picture;
};

// Throws std::runtime_error when there is no screen whose pixels can be read.
DesktopView open_desktop_view(const ConfigManager& settings);

struct GameFrame {
  Picture picture;                 // as large as the game's client area
  std::string_view why_none = {};  // for the status line, when there is no picture
};

// Takes the game's picture, wherever its window is.
class GameView {
 public:
  GameView(const ReaderSettings& settings, DesktopView desktop, SteadyNow now);

  GameFrame take();

 private:
  void follow_window();

  const ReaderSettings& settings_;
  const DesktopView desktop_;
  const SteadyNow now_;
  std::optional<WindowRecord> window_;
  std::chrono::steady_clock::time_point looked_up_at_;
};

}  // namespace corvane
