#include "game/game_desktop.h"

#include "game/game_window.h"
#include "input/player_input.h"
#include "platform/clipboard.h"
#include "platform/window_calls.h"

namespace corvane {

GameDesktop game_desktop(const GameWindow& game) {
  return {.find_game_window = [&game] { return game.find(); },
          .measure = measure_window,
          .bring_to_front =
              [](WindowHandle window, const std::stop_token& stop) {
                return ensure_window_foreground(window, 2, 20, stop);
              },
          .is_in_front = [](WindowHandle window) { return get_foreground_window_handle() == window; },
          .window_at = platform::WindowFromPoint,
          .set_clipboard = platform::set_clipboard_text,
          .pointer = [] { return get_cursor_pos(); },
          .holds_left_button = [] { return is_virtual_key_pressed(platform::VK_LBUTTON); },
          .holds_modifier = is_modifier_pressed,
          .moves_windows = is_window_modifier_pressed};
}

}  // namespace corvane
