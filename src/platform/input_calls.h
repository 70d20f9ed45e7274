#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "platform/input_records.h"
#include "platform/virtual_keys.h"
#include "platform/window_records.h"

// Keyboard and mouse of the desktop. Every call may come from any thread.
namespace corvane::platform {

// One stroke. True only when the desktop has accepted it: an unknown key, a refused stroke or a
// missing desktop is false. `KEYEVENTF_SCANCODE` names the key by set-1 scan code, otherwise `wVk` counts.
bool SendInput(const WinInput& input);
// Sent straight to the focused window as an event, not through the input devices.
bool keybd_event(std::uint8_t virtual_key, std::uint8_t scan_code, std::uint32_t flags);
// A mouse stroke at the cursor's place.
bool mouse_event(std::uint32_t flags);

// The left button's press or release at a place, to which the cursor goes in the same breath: the player may
// be moving the mouse. Answers where it went; none when it was refused.
std::optional<WinPoint> left_button_at(bool down, WinPoint place);

bool SetCursorPos(int x, int y);
std::optional<WinPoint> GetCursorPos();

// Lets go of every key and the left button. The desktop keeps down what a program pressed, even when that
// program was killed before it could let go.
void release_all_input();

// Bit 0x8000: the key or button is physically down now, whichever window has the focus.
std::uint16_t GetAsyncKeyState(int virtual_key);

// The modifiers in force, wherever they come from, that make a shortcut of the next key.
struct ShortcutModifiers {
  bool control;
  bool alt;
  bool super;
};
ShortcutModifiers shortcut_modifiers();

// The name of the keyboard layout in force, for the log; none when it can't be known.
std::optional<std::string> GetKeyboardLayout();

}  // namespace corvane::platform
