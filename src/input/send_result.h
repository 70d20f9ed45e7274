#pragma once

#include <functional>
#include <stop_token>
#include <string>
#include <string_view>

namespace corvane {

// What became of something on its way to the game.
enum class SendResult {
  Ok,
  Refused,  // by the input mode: another sender may do better
  Missed,   // a click, since the player moved the mouse or the window
  Stopped,

  NoGameWindow,
  NotInFront,
  NotResponding,
  Covered,  // a click would hit another window
  ClipboardRefused,

  // The player is at something that swallows keys or makes others of them. It passes by itself.
  ControlHeld,
  AltHeld,
  SuperHeld,
  WindowDragged,
  ListOpen,
  ButtonHeld,
};

bool passes_by_itself(SendResult result);

// For the player. Empty for what the input mode, the player's mouse or a stop has ended.
std::string_view obstacle_text(SendResult result);
// The same, or else what the input mode couldn't do, such as "標準輸入模式 按鍵送出失敗（F5）".
std::string failure_text(SendResult result, std::string_view backend_label, std::string_view refused);

// Tells whether a stroke would reach the game now. Asked right before each key, click and character: whoever
// changes elsewhere in between must not get them into another program.
using Way = std::function<SendResult()>;

// Waits a little for what passes by itself, long enough to finish a shortcut or a Ctrl+click.
SendResult wait_for_way(const Way& way, const std::stop_token& stop);

}  // namespace corvane
