#pragma once

#include <xcb/xproto.h>

#include <cstdint>

// The keys that the program presses or watches, under each of the names that a key goes by.
namespace corvane::platform {

struct KeyNames {
  std::uint8_t scan_code;  // set 1
  bool extended;           // its scan code follows an E0
  std::uint8_t virtual_key;
  std::uint16_t evdev_code;  // the kernel's, as uinput takes it
  xcb_keysym_t keysym;       // the character or function it has without Shift

  // Where ordinary X servers have the key, whatever the layout.
  xcb_keycode_t x_keycode() const { return static_cast<xcb_keycode_t>(evdev_code + 8); }
};

// Null for a key that isn't in the table. `VK_SHIFT` and `VK_CONTROL` name the left key.
const KeyNames* find_by_scan_code(int scan_code, bool extended);
const KeyNames* find_by_virtual_key(int virtual_key);

}  // namespace corvane::platform
