#include "input/desktop_mouse.h"

#include "platform/input_calls.h"

namespace corvane {
namespace {

bool send_button(std::uint32_t flags) {
  platform::WinInput input{.type = platform::INPUT_MOUSE, .u = {}};
  input.u.mi = {.dx = 0, .dy = 0, .mouseData = 0, .dwFlags = flags, .time = 0, .dwExtraInfo = 0};
  return platform::SendInput(input);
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
                                                        const Pause&) {
  return platform::left_button_at(button == Button::Down, place);
}

}  // namespace corvane
