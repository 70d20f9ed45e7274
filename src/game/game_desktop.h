#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "game/window_search.h"
#include "platform/window_ping.h"

namespace corvane {

class GameWindow;

// What an action needs of the desktop besides a sender. Every call may come from any thread.
struct GameDesktop {
  std::function<std::optional<WindowRecord>()> find_game_window;     // anew at each call
  std::function<std::vector<WindowRecord>()> find_game_windows;      // that one first, then all others
  std::function<std::optional<WindowRecord>(WindowHandle)> measure;  // none once the window is closed
  std::function<std::string(WindowHandle)> program_name;
  std::function<bool(WindowHandle, const std::stop_token&)> bring_to_front;
  std::function<bool(WindowHandle)> is_in_front;
  std::function<WindowHandle(WinPoint)> window_at;  // which a click there would reach
  std::function<bool(std::string_view)> set_clipboard;
  // Waits until the game answers; false when it takes longer than a pause of a busy one.
  std::function<bool(WindowHandle, const std::stop_token&)> responds;
  // Tells at any time, without waiting, how the game is.
  std::function<std::function<platform::WindowState()>(WindowHandle)> watch;
  // The player's hands.
  std::function<std::optional<WinPoint>()> pointer = {};  // none when it can't be known
  std::function<bool()> holds_left_button = {};
  std::function<bool()> holds_modifier = {};     // Shift, Ctrl, Alt or Super
  std::function<bool()> moves_windows = {};      // holds Alt or Super: a click would be the window manager's
  std::function<bool()> chooses_from_list = {};  // one of our own, which gets all keys while it's open
};

GameDesktop game_desktop(const GameWindow& game, std::function<bool()> player_chooses_from_list);

}  // namespace corvane
