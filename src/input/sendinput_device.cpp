#include "input/sendinput_device.h"

#include <stdexcept>

#include "platform/input_calls.h"
#include "platform/system_calls.h"

namespace corvane {
namespace {

bool send_key(Key key, std::uint32_t flags) {
  if (key.extended) flags |= platform::KEYEVENTF_EXTENDEDKEY;
  platform::WinInput input{.type = platform::INPUT_KEYBOARD, .u = {}};
  input.u.ki = {.wVk = 0,
                .wScan = static_cast<std::uint16_t>(key.scan_code),
                .dwFlags = flags | platform::KEYEVENTF_SCANCODE,
                .time = 0,
                .dwExtraInfo = 0};
  return platform::SendInput(input);
}

}  // namespace

SendInputDevice::SendInputDevice() {
  if (!platform::may_send_input()) throw std::runtime_error("SendInput 初始化失敗");
}

bool SendInputDevice::press_key(Key key) {
  return send_key(key, 0);
}
bool SendInputDevice::release_key(Key key) {
  return send_key(key, platform::KEYEVENTF_KEYUP);
}
void SendInputDevice::warn_unit_refused(char16_t unit) {
  log_unit_refused(logging::root, unit);
}

void log_unit_refused(const logging::Logger& logger, char16_t unit) {
  logger.warning("SendInput unicode 失敗 sent={} err={} input_size={} char_u16=0x{:04X}", 0,
                 platform::last_error(), sizeof(platform::WinInput), static_cast<unsigned>(unit));
}

}  // namespace corvane
