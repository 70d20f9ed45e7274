#include "platform/key_codes.h"

#include <linux/input-event-codes.h>
#include <xkbcommon/xkbcommon-keysyms.h>

#include <algorithm>
#include <ranges>

#include "platform/records.h"

namespace corvane::platform {
namespace {

constexpr KeyNames KEYS[] = {
    // scan code, extended, virtual key, kernel, keysym
    {0x01, false, VK_ESCAPE, KEY_ESC, XKB_KEY_Escape},
    {0x1C, false, VK_RETURN, KEY_ENTER, XKB_KEY_Return},
    {0x1D, false, VK_LCONTROL, KEY_LEFTCTRL, XKB_KEY_Control_L},
    {0x1D, true, VK_RCONTROL, KEY_RIGHTCTRL, XKB_KEY_Control_R},
    {0x2A, false, VK_LSHIFT, KEY_LEFTSHIFT, XKB_KEY_Shift_L},
    {0x36, false, VK_RSHIFT, KEY_RIGHTSHIFT, XKB_KEY_Shift_R},
    {0x52, true, VK_INSERT, KEY_INSERT, XKB_KEY_Insert},
    {0x49, true, VK_PAGEUP, KEY_PAGEUP, XKB_KEY_Prior},
    {0x51, true, VK_PAGEDOWN, KEY_PAGEDOWN, XKB_KEY_Next},
    {0x3B, false, 0x70, KEY_F1, XKB_KEY_F1},
    {0x3C, false, 0x71, KEY_F2, XKB_KEY_F2},
    {0x3D, false, 0x72, KEY_F3, XKB_KEY_F3},
    {0x3E, false, 0x73, KEY_F4, XKB_KEY_F4},
    {0x3F, false, 0x74, KEY_F5, XKB_KEY_F5},
    {0x40, false, 0x75, KEY_F6, XKB_KEY_F6},
    {0x41, false, 0x76, KEY_F7, XKB_KEY_F7},
    {0x42, false, 0x77, KEY_F8, XKB_KEY_F8},
    {0x43, false, 0x78, KEY_F9, XKB_KEY_F9},
    {0x44, false, 0x79, KEY_F10, XKB_KEY_F10},
    {0x57, false, 0x7A, KEY_F11, XKB_KEY_F11},
    {0x58, false, 0x7B, KEY_F12, XKB_KEY_F12},
    {0x02, false, '1', KEY_1, XKB_KEY_1},
    {0x03, false, '2', KEY_2, XKB_KEY_2},
    {0x04, false, '3', KEY_3, XKB_KEY_3},
    {0x05, false, '4', KEY_4, XKB_KEY_4},
    {0x06, false, '5', KEY_5, XKB_KEY_5},
    {0x07, false, '6', KEY_6, XKB_KEY_6},
    {0x08, false, '7', KEY_7, XKB_KEY_7},
    {0x09, false, '8', KEY_8, XKB_KEY_8},
    {0x0A, false, '9', KEY_9, XKB_KEY_9},
    {0x0B, false, '0', KEY_0, XKB_KEY_0},
    {0x10, false, 'Q', KEY_Q, XKB_KEY_q},
    {0x11, false, 'W', KEY_W, XKB_KEY_w},
    {0x12, false, 'E', KEY_E, XKB_KEY_e},
    {0x13, false, 'R', KEY_R, XKB_KEY_r},
    {0x14, false, 'T', KEY_T, XKB_KEY_t},
    {0x15, false, 'Y', KEY_Y, XKB_KEY_y},
    {0x16, false, 'U', KEY_U, XKB_KEY_u},
    {0x17, false, 'I', KEY_I, XKB_KEY_i},
    {0x18, false, 'O', KEY_O, XKB_KEY_o},
    {0x19, false, 'P', KEY_P, XKB_KEY_p},
    {0x1E, false, 'A', KEY_A, XKB_KEY_a},
    {0x1F, false, 'S', KEY_S, XKB_KEY_s},
    {0x20, false, 'D', KEY_D, XKB_KEY_d},
    {0x21, false, 'F', KEY_F, XKB_KEY_f},
    {0x22, false, 'G', KEY_G, XKB_KEY_g},
    {0x23, false, 'H', KEY_H, XKB_KEY_h},
    {0x24, false, 'J', KEY_J, XKB_KEY_j},
    {0x25, false, 'K', KEY_K, XKB_KEY_k},
    {0x26, false, 'L', KEY_L, XKB_KEY_l},
    {0x2C, false, 'Z', KEY_Z, XKB_KEY_z},
    {0x2D, false, 'X', KEY_X, XKB_KEY_x},
    {0x2E, false, 'C', KEY_C, XKB_KEY_c},
    {0x2F, false, 'V', KEY_V, XKB_KEY_v},
    {0x30, false, 'B', KEY_B, XKB_KEY_b},
    {0x31, false, 'N', KEY_N, XKB_KEY_n},
    {0x32, false, 'M', KEY_M, XKB_KEY_m},
};

}  // namespace

const KeyNames* find_by_scan_code(int scan_code, bool extended) {
  const auto* const key = std::ranges::find_if(KEYS, [&](const KeyNames& names) {
    return names.scan_code == scan_code && names.extended == extended;
  });
  return key == std::ranges::end(KEYS) ? nullptr : key;
}

const KeyNames* find_by_virtual_key(int virtual_key) {
  if (virtual_key == VK_SHIFT) virtual_key = VK_LSHIFT;
  if (virtual_key == VK_CONTROL) virtual_key = VK_LCONTROL;
  const auto* const key = std::ranges::find(KEYS, virtual_key, &KeyNames::virtual_key);
  return key == std::ranges::end(KEYS) ? nullptr : key;
}

}  // namespace corvane::platform
