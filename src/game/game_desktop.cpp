#include "game/game_desktop.h"

#include <chrono>
#include <memory>
#include <utility>

#include "game/game_window.h"
#include "input/player_input.h"
#include "platform/clipboard.h"
#include "platform/window_calls.h"
#include "platform/window_ping.h"

namespace corvane {
namespace {

// Games stop for seconds when they load a place; one that takes longer hangs.
constexpr std::chrono::seconds LONGEST_PAUSE{10};

}  // namespace

GameDesktop game_desktop(const GameWindow& game, std::function<bool()> player_chooses_from_list) {
  return {
      .find_game_window = [&game] { return game.find(); },
      .find_game_windows = [&game] { return game.find_all(); },
      .measure = measure_window,
      .program_name = program_name,
      .bring_to_front =
          [](WindowHandle window, const std::stop_token& stop) {
            return ensure_window_foreground(window, 2, 20, stop);
          },
      .is_in_front = [](WindowHandle window) { return get_foreground_window_handle() == window; },
      .window_at = platform::WindowFromPoint,
      .set_clipboard = platform::set_clipboard_text,
      .responds = [](WindowHandle window,
                     const std::stop_token& stop) { return platform::responds(window, LONGEST_PAUSE, stop); },
      .watch =
          [](WindowHandle window) {
            return [watch = std::make_shared<platform::WindowWatch>(window)] { return watch->look(); };
          },
      .pointer = [] { return get_cursor_pos(); },
      .holds_left_button = [] { return is_virtual_key_pressed(platform::VK_LBUTTON); },
      .holds_modifier = is_modifier_pressed,
      .moves_windows = is_window_modifier_pressed,
      .chooses_from_list = std::move(player_chooses_from_list)};
}

}  // namespace corvane
