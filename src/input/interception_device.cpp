#include "input/interception_device.h"

#include <fmt/format.h>

#include <utility>

#include "input/sendinput_device.h"
#include "log/logger.h"
#include "platform/input_calls.h"
#include "platform/interception_strokes.h"

namespace corvane {
namespace {

constexpr logging::Logger LOGGER("tarnwick.src.interception_sender");

}  // namespace

InterceptionDevice::InterceptionDevice(const std::filesystem::path& dll_path, int keyboard_id, int mouse_id)
    : library_(load_interception_library(dll_path)), keyboard_id_(keyboard_id), mouse_(*this, mouse_id) {
  if (library_.is_invalid(keyboard_id)) {
    throw InterceptionDeviceError(fmt::format("無效 keyboard_id: {}", keyboard_id));
  }
  if (!library_.is_keyboard(keyboard_id)) {
    throw InterceptionDeviceError(fmt::format("keyboard_id 非鍵盤裝置: {}", keyboard_id));
  }
  if (mouse_id > 0) {
    if (library_.is_invalid(mouse_id))
      throw InterceptionDeviceError(fmt::format("無效 mouse_id: {}", mouse_id));
    if (!library_.is_mouse(mouse_id)) {
      throw InterceptionDeviceError(fmt::format("mouse_id 非滑鼠裝置: {}", mouse_id));
    }
  }
  context_ = library_.create_context();
  if (!context_) throw InterceptionContextError("建立 Interception context 失敗");
}

InterceptionDevice::~InterceptionDevice() {
  close();
}

void InterceptionDevice::close() {
  if (context_) library_.destroy_context(std::exchange(context_, nullptr));
}

bool InterceptionDevice::press_key(Key key) {
  return send_key(key, platform::INTERCEPTION_KEY_DOWN);
}
bool InterceptionDevice::release_key(Key key) {
  return send_key(key, platform::INTERCEPTION_KEY_UP);
}

std::vector<Mouse*> InterceptionDevice::mice() {
  if (mouse_.id() <= 0) return {};
  return {&mouse_};
}

bool InterceptionDevice::DriverMouse::move_to(int x, int y, const Pause&) {
  return platform::SetCursorPos(x, y);
}
bool InterceptionDevice::DriverMouse::press_left() {
  return send_button(platform::INTERCEPTION_LEFT_DOWN);
}
bool InterceptionDevice::DriverMouse::release_left() {
  return send_button(platform::INTERCEPTION_LEFT_UP);
}

bool InterceptionDevice::DriverMouse::send_button(std::uint16_t state) {
  const platform::InterceptionMouseStroke stroke{
      .state = state, .flags = 0, .rolling = 0, .x = 0, .y = 0, .information = 0};
  return device_.send(id_, &stroke);
}

bool InterceptionDevice::send_key(Key key, std::uint16_t state) {
  const platform::InterceptionKeyStroke stroke{
      .code = static_cast<std::uint16_t>(key.scan_code),
      .state = static_cast<std::uint16_t>(state | (key.extended ? platform::INTERCEPTION_KEY_E0 : 0)),
      .information = 0};
  return send(keyboard_id_, &stroke);
}

bool InterceptionDevice::send(int device_id, const void* stroke) {
  return context_ && library_.send(context_, device_id, stroke, 1) == 1;
}

void InterceptionDevice::warn(ChatTrouble trouble) {
  switch (trouble) {
    case ChatTrouble::TypingFailed:
      return LOGGER.warning("Unicode 送字失敗，改走貼上 fallback");
    case ChatTrouble::ShiftInsertFailed:
      return LOGGER.warning("Interception Shift+Insert 失敗，改用 Ctrl+V fallback");
    case ChatTrouble::CtrlVFailed:
      return LOGGER.warning("Interception Ctrl+V 失敗，改用 Shift+Insert fallback");
    case ChatTrouble::ShiftNotReleased:
      return LOGGER.warning("Interception 釋放 Shift 失敗");
    case ChatTrouble::CtrlNotReleased:
      return LOGGER.warning("Interception 釋放 Ctrl 失敗");
  }
}

void InterceptionDevice::warn_unit_refused(char16_t unit) {
  log_unit_refused(LOGGER, unit);
}

}  // namespace corvane
