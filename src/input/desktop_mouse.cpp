#include "input/desktop_mouse.h"

#include <chrono>

#include "platform/input_calls.h"

namespace corvane {
namespace {

bool send_button(std::uint32_t flags) {
  platform::WinInput input{.type = platform::INPUT_MOUSE, .u = {}};
  input.u.mi = {.dx = 0, .dy = 0, .mouseData = 0, .dwFlags = flags, .time = 0, .dwExtraInfo = 0};
  return platform::SendInput(input);
}

// A busy window manager may hold the press back for a while, and a release with it, which would then land
// where the cursor has gone by that time. Until then, the cursor stays at the press.
bool wait_until_press_is_through(platform::WinPoint place, const Pause& pause) {
  constexpr auto LONGEST = std::chrono::seconds(3);
  const auto end = std::chrono::steady_clock::now() + LONGEST;
  const int beside = place.x > 0 ? place.x - 1 : place.x + 1;
  while (platform::SetCursorPos(beside, place.y) && platform::GetCursorPos() == place) {
    if (std::chrono::steady_clock::now() >= end || !pause(std::chrono::milliseconds(1))) return false;
  }
  return true;
}

}  // namespace

bool DesktopMouse::move_to(int x, int y, const Pause&) {
  return platform::SetCursorPos(x, y);
}
bool DesktopMouse::press_left() {
  return send_button(platform::MOUSEEVENTF_LEFTDOWN);
}
bool DesktopMouse::release_left() {
  return send_button(platform::MOUSEEVENTF_LEFTUP);
}

std::optional<platform::WinPoint> DesktopMouse::left_at(Button button, platform::WinPoint place,
                                                        const Pause& pause) {
  if (button == Button::Up && !wait_until_press_is_through(place, pause)) return std::nullopt;
  return platform::left_button_at(button == Button::Down, place);
}

}  // namespace corvane
