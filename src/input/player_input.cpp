#include "input/player_input.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "log/logger.h"
#include "platform/input_calls.h"
#include "platform/system_calls.h"

namespace corvane {

std::optional<platform::WinPoint> get_cursor_pos(int retries, int retry_sleep_ms) {
  const int attempts = std::max(1, retries);
  for (int attempt = 1; attempt <= attempts; ++attempt) {
    if (const auto position = platform::GetCursorPos()) return position;
    logging::root.warning("GetCursorPos 失敗: err={} attempt={}/{}", get_cursor_last_error(), attempt,
                          attempts);
    if (attempt < attempts) std::this_thread::sleep_for(std::chrono::milliseconds(retry_sleep_ms));
  }
  return std::nullopt;
}

std::string get_cursor_last_error() {
  const std::string error = platform::last_error();
  return error.empty() ? "-1" : error;
}

bool is_virtual_key_pressed(int vk_code) {
  return platform::GetAsyncKeyState(vk_code) & 0x8000;
}

bool is_escape_pressed() {
  return is_virtual_key_pressed(platform::VK_ESCAPE);
}

bool is_window_modifier_pressed() {
  const auto modifiers = platform::shortcut_modifiers();
  return modifiers.alt || modifiers.super;
}

bool is_modifier_pressed() {
  const auto [control, alt, super] = platform::shortcut_modifiers();
  return control || alt || super || is_virtual_key_pressed(platform::VK_SHIFT);
}

}  // namespace corvane
