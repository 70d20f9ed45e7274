#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "game/window_search.h"
#include "settings/config_manager.h"

namespace corvane {

WindowSearch read_game_window_search(const ConfigManager& settings);
// Reading the screen takes the real game only: no window that merely resembles it.
WindowSearch read_screen_info_window_search(const ConfigManager& settings);

// The game's window, looked up afresh before every step that needs it, from any thread: players close,
// move and resize it at any time.
class GameWindow {
 public:
  explicit GameWindow(WindowSearch search) : search_(std::move(search)) {}

  std::optional<WindowRecord> find() const;  // none: the game isn't there
  std::vector<WindowRecord> find_all() const;

 private:
  const WindowSearch search_;
};

}  // namespace corvane
