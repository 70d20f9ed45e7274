#include "platform/ombrel_device.h"

#include <algorithm>

#include "platform/hid_reports.h"
#include "platform/input_calls.h"

namespace corvane::platform {
namespace {

bool send(const KeyNames* key, bool down) {
  WinInput input{};
  input.type = INPUT_KEYBOARD;
  input.u.ki.wScan = key->scan_code;
  input.u.ki.dwFlags = KEYEVENTF_SCANCODE;
  if (key->extended) input.u.ki.dwFlags |= KEYEVENTF_EXTENDEDKEY;
  if (!down) input.u.ki.dwFlags |= KEYEVENTF_KEYUP;
  return SendInput(input);
}

bool contains(const std::vector<const KeyNames*>& keys, const KeyNames* key) {
  return std::ranges::find(keys, key) != keys.end();
}

}  // namespace

bool OmbrelDevice::send_report(std::uint32_t control_code, std::span<const std::uint8_t> input) {
  if (control_code == IOCTL_VKB_KEY_EVENT && input.size() == 3) {
    return input[2] != 0 ? show_keys(input[0], input[1]) : show_keys(0, 0);
  }
  if (control_code == IOCTL_VKB_MOUSE_EVENT && input.size() == 4) {
    return show_mouse(input[0], static_cast<std::int8_t>(input[1]), static_cast<std::int8_t>(input[2]));
  }
  return false;
}

bool OmbrelDevice::show_keys(std::uint8_t modifiers, std::uint8_t usage) {
  std::vector<const KeyNames*> wanted;
  for (const int modifier : {HID_LEFT_CTRL, HID_LEFT_SHIFT, HID_LEFT_ALT}) {
    const KeyNames* const key = find_by_hid_usage(modifier);
    if (modifiers & key->hid_modifier()) wanted.push_back(key);
  }
  if (usage != 0) {
    const KeyNames* const key = find_by_hid_usage(usage);
    if (!key) return false;
    wanted.push_back(key);
  }

  // A key goes up before the modifiers that were pressed with it.
  for (std::size_t i = keys_down_.size(); i-- > 0;) {
    if (contains(wanted, keys_down_[i])) continue;
    if (!send(keys_down_[i], false)) return false;
    keys_down_.erase(keys_down_.begin() + static_cast<std::ptrdiff_t>(i));
  }
  const auto kept = keys_down_.size();
  for (const KeyNames* const key : wanted) {
    if (contains(keys_down_, key)) continue;
    if (!send(key, true)) {
      for (; keys_down_.size() > kept; keys_down_.pop_back()) send(keys_down_.back(), false);
      return false;
    }
    keys_down_.push_back(key);
  }
  return true;
}

bool OmbrelDevice::show_mouse(std::uint8_t buttons, std::int8_t dx, std::int8_t dy) {
  if (dx != 0 || dy != 0) {
    const auto cursor = GetCursorPos();
    if (!cursor || !SetCursorPos(cursor->x + dx, cursor->y + dy)) return false;
  }
  const bool left_down = buttons & MOUSE_BUTTON_LEFT;
  if (left_down != left_button_down_) {
    if (!mouse_event(left_down ? MOUSEEVENTF_LEFTDOWN : MOUSEEVENTF_LEFTUP)) return false;
    left_button_down_ = left_down;
  }
  return true;
}

}  // namespace corvane::platform
