// The driver library "interception.dll": strokes of one keyboard and one mouse, carried out on the
// desktop. Programs load it at run time and know only the six functions at the end.
#include <cstdint>
#include <cstring>

#include "platform/input_calls.h"
#include "platform/installed_drivers.h"
#include "platform/interception_strokes.h"
#include "platform/system_calls.h"

namespace {

namespace platform = corvane::platform;

constexpr int KEYBOARD = 1;
constexpr int MOUSE = 11;

bool send(const platform::InterceptionKeyStroke& stroke) {
  platform::WinInput input{};
  input.type = platform::INPUT_KEYBOARD;
  input.u.ki.wScan = stroke.code;
  input.u.ki.dwFlags = platform::KEYEVENTF_SCANCODE;
  if (stroke.state & platform::INTERCEPTION_KEY_UP) input.u.ki.dwFlags |= platform::KEYEVENTF_KEYUP;
  if (stroke.state & platform::INTERCEPTION_KEY_E0) input.u.ki.dwFlags |= platform::KEYEVENTF_EXTENDEDKEY;
  return platform::SendInput(input);
}

bool send(const platform::InterceptionMouseStroke& stroke) {
  if (stroke.state == platform::INTERCEPTION_LEFT_DOWN)
    return platform::mouse_event(platform::MOUSEEVENTF_LEFTDOWN);
  if (stroke.state == platform::INTERCEPTION_LEFT_UP)
    return platform::mouse_event(platform::MOUSEEVENTF_LEFTUP);
  return false;
}

template <typename Stroke>
std::int32_t send_all(const void* strokes, std::uint32_t count) {
  std::int32_t sent = 0;
  for (const char* next = static_cast<const char*>(strokes); count > 0; --count, next += sizeof(Stroke)) {
    Stroke stroke;
    std::memcpy(&stroke, next, sizeof stroke);
    if (!send(stroke)) break;
    ++sent;
  }
  return sent;
}

// Nothing is kept for a context: one address stands for all.
char open_context;

}  // namespace

#define EXPORT extern "C" __attribute__((visibility("default")))

// Null unless the driver is installed and the desktop takes strokes.
EXPORT void* interception_create_context() {
  const bool ready = platform::installed_driver(platform::INTERCEPTION_DRIVER) && platform::may_send_input();
  return ready ? &open_context : nullptr;
}

EXPORT void interception_destroy_context(void*) {}

// The number of strokes that went in; the first refused one ends the call.
EXPORT std::int32_t interception_send(void* context, std::int32_t device, const void* strokes,
                                      std::uint32_t count) {
  if (!context || !strokes) return 0;
  if (device == KEYBOARD) return send_all<platform::InterceptionKeyStroke>(strokes, count);
  if (device == MOUSE) return send_all<platform::InterceptionMouseStroke>(strokes, count);
  return 0;
}

EXPORT std::int32_t interception_is_invalid(std::int32_t device) {
  return device != KEYBOARD && device != MOUSE;
}
EXPORT std::int32_t interception_is_keyboard(std::int32_t device) {
  return device == KEYBOARD;
}
EXPORT std::int32_t interception_is_mouse(std::int32_t device) {
  return device == MOUSE;
}
