#include "input/vhf_device.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>
#include <system_error>

#include "log/logger.h"
#include "platform/hid_reports.h"
#include "platform/input_calls.h"
#include "platform/key_codes.h"

namespace corvane {
namespace {

std::uint8_t modifier_bit(Key key) {
  const auto* const names = platform::find_hid_key(key.scan_code);
  return names ? names->hid_modifier() : std::uint8_t{0};
}

// 0: the virtual keyboard has no such key.
std::uint8_t usage(Key key) {
  const auto* const names = platform::find_hid_key(key.scan_code);
  return names ? names->hid_usage : std::uint8_t{0};
}

}  // namespace

VhfDevice::VhfDevice(std::unique_ptr<platform::Device> device, VhfMouseOptions options)
    : device_(std::move(device)), driver_mouse_(*this, options.driver_relative) {
  if (options.enabled) {
    // A report that neither moves nor presses anything shows whether the driver has a mouse.
    if (send_mouse_report(0, 0, 0)) {
      mice_.push_back(&driver_mouse_);
    } else {
      logging::root.warning("VHF 滑鼠 IOCTL 探針失敗，將依設定決定是否 fallback");
    }
  }
  if (options.fallback_to_user_mode_mouse) mice_.push_back(&desktop_mouse_);
}

bool VhfDevice::press_key(Key key) {
  if (const auto bit = modifier_bit(key)) {
    const auto modifiers = static_cast<std::uint8_t>(held_modifiers_ | bit);
    if (!send_hid_key(modifiers, 0, true)) return false;
    held_modifiers_ = modifiers;
    return true;
  }
  const auto hid_keycode = usage(key);
  if (hid_keycode == 0) {
    logging::root.warning("VHF: 未知掃描碼 0x{:02X}，無法對應 HID keycode", key.scan_code);
    return false;
  }
  return send_hid_key(held_modifiers_, hid_keycode, true);
}

bool VhfDevice::release_key(Key key) {
  held_modifiers_ &= static_cast<std::uint8_t>(~modifier_bit(key));
  return release();
}

bool VhfDevice::press(Key modifier, Key key) {
  return send_hid_key(modifier_bit(modifier), usage(key), true);
}

// A release names no key: what remains down are the held modifiers.
bool VhfDevice::release() {
  return send_hid_key(held_modifiers_, 0, held_modifiers_ != 0);
}

bool VhfDevice::send_hid_key(std::uint8_t modifiers, std::uint8_t hid_keycode, bool down) {
  const std::array<std::uint8_t, 3> report{modifiers, hid_keycode, down};
  return device_ && device_->send_report(platform::IOCTL_VKB_KEY_EVENT, report);
}

bool VhfDevice::send_mouse_report(std::uint8_t buttons, int dx, int dy) {
  const std::array<std::uint8_t, 4> report{buttons, static_cast<std::uint8_t>(dx),
                                           static_cast<std::uint8_t>(dy), 0};
  return device_ && device_->send_report(platform::IOCTL_VKB_MOUSE_EVENT, report);
}

bool VhfDevice::DriverMouse::move_to(int x, int y, const Pause& pause) {
  if (!relative_) return platform::SetCursorPos(x, y);
  const auto cursor = platform::GetCursorPos();
  if (!cursor) return false;
  for (int left_x = x - cursor->x, left_y = y - cursor->y; left_x != 0 || left_y != 0;) {
    const int step_x = std::clamp(left_x, -127, 127);
    const int step_y = std::clamp(left_y, -127, 127);
    if (!device_.send_mouse_report(held_buttons_, step_x, step_y)) return false;
    left_x -= step_x;
    left_y -= step_y;
    if (!pause(std::chrono::milliseconds(1))) return false;
  }
  return true;
}

bool VhfDevice::DriverMouse::press_left() {
  return report_buttons(platform::MOUSE_BUTTON_LEFT);
}
bool VhfDevice::DriverMouse::release_left() {
  return report_buttons(0);
}

bool VhfDevice::DriverMouse::report_buttons(std::uint8_t buttons) {
  if (!device_.send_mouse_report(buttons, 0, 0)) return false;
  held_buttons_ = buttons;
  return true;
}

void VhfDevice::warn(ChatTrouble trouble) {
  switch (trouble) {
    case ChatTrouble::TypingFailed:
      return logging::root.warning("VHF Unicode 送字失敗，改走貼上 fallback");
    case ChatTrouble::ShiftInsertFailed:
      return logging::root.warning("VHF Shift+Insert 失敗，改用 Ctrl+V fallback");
    case ChatTrouble::CtrlVFailed:
      return logging::root.warning("VHF Ctrl+V 失敗，改用 Shift+Insert fallback");
    case ChatTrouble::ShiftNotReleased:
    case ChatTrouble::CtrlNotReleased:
      return;  // a combination is one report here
  }
}

void VhfDevice::warn_unit_refused(char16_t unit) {
  logging::root.warning("VHF unicode text 失敗 sent={} char_u16=0x{:04X}", 0, static_cast<unsigned>(unit));
}

std::unique_ptr<VhfDevice> open_vhf_device(VhfMouseOptions options) {
  const auto path = platform::find_device_path(platform::GUID_DEVINTERFACE_OMBREL);
  if (!path) throw std::runtime_error("找不到 VHF 虛擬鍵盤裝置。請確認 ombrel.sys 已安裝並載入。");
  std::unique_ptr<platform::Device> device;
  try {
    device = platform::open_device(*path);
  } catch (const std::system_error& error) {
    throw std::runtime_error(
        fmt::format("無法開啟 VHF 虛擬鍵盤裝置 (error={})。請確認以管理員權限執行。", error.code().value()));
  }
  auto opened = std::make_unique<VhfDevice>(std::move(device), options);
  logging::root.info("VHF 虛擬鍵盤已連接: {}", *path);
  return opened;
}

}  // namespace corvane
