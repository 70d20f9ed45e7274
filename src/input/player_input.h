#pragma once

#include <optional>
#include <string>

#include "platform/virtual_keys.h"
#include "platform/window_records.h"

// What the player's own hands do: the cursor's place and the keys that are down. From any thread.
namespace corvane {

// None when every attempt failed.
std::optional<platform::WinPoint> get_cursor_pos(int retries = 20, int retry_sleep_ms = 50);
// What the desktop said of this thread's last failure, "-1" when it said nothing.
std::string get_cursor_last_error();

// Physically down now, whichever window has the focus.
bool is_virtual_key_pressed(int vk_code);
bool is_escape_pressed();
bool is_modifier_pressed();         // Shift, Ctrl, Alt or Super
bool is_window_modifier_pressed();  // Alt or Super

}  // namespace corvane
