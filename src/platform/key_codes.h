#pragma once

#include <cstdint>

// The keys that programs press or watch here, whatever way their strokes take, under each of the names that a
// key goes by.
namespace corvane::platform {

// HID usages of modifiers. A key report has a bit for each, in this order.
inline constexpr int HID_LEFT_CTRL = 224;
inline constexpr int HID_LEFT_SHIFT = 225;
inline constexpr int HID_LEFT_ALT = 226;

struct KeyNames {
  std::uint8_t scan_code;  // set 1
  bool extended;           // its scan code follows an E0
  std::uint8_t virtual_key;
  std::uint16_t evdev_code;  // the kernel's, as uinput takes it
  std::uint32_t keysym;      // the character or function it has without Shift
  std::uint8_t hid_usage;    // of usage page 0x07; 0 for a key that the virtual keyboard hasn't got

  // Where ordinary X servers have the key, whatever the layout.
  std::uint8_t x_keycode() const { return static_cast<std::uint8_t>(evdev_code + 8); }

  // Its bit among the modifiers of a key report, 0 for other keys.
  std::uint8_t hid_modifier() const {
    return hid_usage < HID_LEFT_CTRL ? std::uint8_t{0}
                                     : static_cast<std::uint8_t>(1 << (hid_usage - HID_LEFT_CTRL));
  }
};

// Null for a key that isn't in the table. `VK_SHIFT`, `VK_CONTROL` and `VK_MENU` name the left key.
const KeyNames* find_by_scan_code(int scan_code, bool extended);
const KeyNames* find_by_virtual_key(int virtual_key);
// Of the virtual keyboard's keys. It has no numeric pad, so a scan code needs no E0 to mean the key apart.
const KeyNames* find_hid_key(int scan_code);
const KeyNames* find_by_hid_usage(int usage);

}  // namespace corvane::platform
