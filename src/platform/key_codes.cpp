#include "platform/key_codes.h"

#include <linux/input-event-codes.h>
#include <xkbcommon/xkbcommon-keysyms.h>

#include <algorithm>

#include "platform/virtual_keys.h"

namespace corvane::platform {
namespace {

constexpr KeyNames KEYS[] = {
    // scan code, extended, virtual key, kernel, keysym, HID usage
    {0x01, false, VK_ESCAPE, KEY_ESC, XKB_KEY_Escape, 41},
    {0x1C, false, VK_RETURN, KEY_ENTER, XKB_KEY_Return, 40},
    {0x0E, false, VK_BACK, KEY_BACKSPACE, XKB_KEY_BackSpace, 42},
    {0x0F, false, VK_TAB, KEY_TAB, XKB_KEY_Tab, 43},
    {0x39, false, VK_SPACE, KEY_SPACE, XKB_KEY_space, 44},
    {0x1D, false, VK_LCONTROL, KEY_LEFTCTRL, XKB_KEY_Control_L, HID_LEFT_CTRL},
    {0x1D, true, VK_RCONTROL, KEY_RIGHTCTRL, XKB_KEY_Control_R, 0},
    {0x2A, false, VK_LSHIFT, KEY_LEFTSHIFT, XKB_KEY_Shift_L, HID_LEFT_SHIFT},
    {0x36, false, VK_RSHIFT, KEY_RIGHTSHIFT, XKB_KEY_Shift_R, 0},
    {0x38, false, VK_LMENU, KEY_LEFTALT, XKB_KEY_Alt_L, HID_LEFT_ALT},
    {0x52, true, VK_INSERT, KEY_INSERT, XKB_KEY_Insert, 73},
    {0x49, true, VK_PAGEUP, KEY_PAGEUP, XKB_KEY_Prior, 75},
    {0x51, true, VK_PAGEDOWN, KEY_PAGEDOWN, XKB_KEY_Next, 78},
    {0x53, true, VK_DELETE, KEY_DELETE, XKB_KEY_Delete, 76},
    {0x47, true, VK_HOME, KEY_HOME, XKB_KEY_Home, 74},
    {0x4F, true, VK_END, KEY_END, XKB_KEY_End, 77},
    {0x48, true, VK_UP, KEY_UP, XKB_KEY_Up, 82},
    {0x50, true, VK_DOWN, KEY_DOWN, XKB_KEY_Down, 81},
    {0x4B, true, VK_LEFT, KEY_LEFT, XKB_KEY_Left, 80},
    {0x4D, true, VK_RIGHT, KEY_RIGHT, XKB_KEY_Right, 79},
    {0x3B, false, VK_F1, KEY_F1, XKB_KEY_F1, 58},
    {0x3C, false, VK_F1 + 1, KEY_F2, XKB_KEY_F2, 59},
    {0x3D, false, VK_F1 + 2, KEY_F3, XKB_KEY_F3, 60},
    {0x3E, false, VK_F1 + 3, KEY_F4, XKB_KEY_F4, 61},
    {0x3F, false, VK_F1 + 4, KEY_F5, XKB_KEY_F5, 62},
    {0x40, false, VK_F1 + 5, KEY_F6, XKB_KEY_F6, 63},
    {0x41, false, VK_F1 + 6, KEY_F7, XKB_KEY_F7, 64},
    {0x42, false, VK_F1 + 7, KEY_F8, XKB_KEY_F8, 65},
    {0x43, false, VK_F1 + 8, KEY_F9, XKB_KEY_F9, 66},
    {0x44, false, VK_F1 + 9, KEY_F10, XKB_KEY_F10, 67},
    {0x57, false, VK_F1 + 10, KEY_F11, XKB_KEY_F11, 68},
    {0x58, false, VK_F1 + 11, KEY_F12, XKB_KEY_F12, 69},
    {0x02, false, '1', KEY_1, XKB_KEY_1, 30},
    {0x03, false, '2', KEY_2, XKB_KEY_2, 31},
    {0x04, false, '3', KEY_3, XKB_KEY_3, 32},
    {0x05, false, '4', KEY_4, XKB_KEY_4, 33},
    {0x06, false, '5', KEY_5, XKB_KEY_5, 34},
    {0x07, false, '6', KEY_6, XKB_KEY_6, 35},
    {0x08, false, '7', KEY_7, XKB_KEY_7, 36},
    {0x09, false, '8', KEY_8, XKB_KEY_8, 37},
    {0x0A, false, '9', KEY_9, XKB_KEY_9, 38},
    {0x0B, false, '0', KEY_0, XKB_KEY_0, 39},
    {0x10, false, 'Q', KEY_Q, XKB_KEY_q, 20},
    {0x11, false, 'W', KEY_W, XKB_KEY_w, 26},
    {0x12, false, 'E', KEY_E, XKB_KEY_e, 8},
    {0x13, false, 'R', KEY_R, XKB_KEY_r, 21},
    {0x14, false, 'T', KEY_T, XKB_KEY_t, 23},
    {0x15, false, 'Y', KEY_Y, XKB_KEY_y, 28},
    {0x16, false, 'U', KEY_U, XKB_KEY_u, 24},
    {0x17, false, 'I', KEY_I, XKB_KEY_i, 12},
    {0x18, false, 'O', KEY_O, XKB_KEY_o, 18},
    {0x19, false, 'P', KEY_P, XKB_KEY_p, 19},
    {0x1E, false, 'A', KEY_A, XKB_KEY_a, 4},
    {0x1F, false, 'S', KEY_S, XKB_KEY_s, 22},
    {0x20, false, 'D', KEY_D, XKB_KEY_d, 7},
    {0x21, false, 'F', KEY_F, XKB_KEY_f, 9},
    {0x22, false, 'G', KEY_G, XKB_KEY_g, 10},
    {0x23, false, 'H', KEY_H, XKB_KEY_h, 11},
    {0x24, false, 'J', KEY_J, XKB_KEY_j, 13},
    {0x25, false, 'K', KEY_K, XKB_KEY_k, 14},
    {0x26, false, 'L', KEY_L, XKB_KEY_l, 15},
    {0x2C, false, 'Z', KEY_Z, XKB_KEY_z, 29},
    {0x2D, false, 'X', KEY_X, XKB_KEY_x, 27},
    {0x2E, false, 'C', KEY_C, XKB_KEY_c, 6},
    {0x2F, false, 'V', KEY_V, XKB_KEY_v, 25},
    {0x30, false, 'B', KEY_B, XKB_KEY_b, 5},
    {0x31, false, 'N', KEY_N, XKB_KEY_n, 17},
    {0x32, false, 'M', KEY_M, XKB_KEY_m, 16},
};

template <typename Condition>
const KeyNames* find(Condition condition) {
  const auto* const key = std::ranges::find_if(KEYS, condition);
  return key == std::ranges::end(KEYS) ? nullptr : key;
}

}  // namespace

const KeyNames* find_by_scan_code(int scan_code, bool extended) {
  return find([&](const KeyNames& key) { return key.scan_code == scan_code && key.extended == extended; });
}

const KeyNames* find_by_virtual_key(int virtual_key) {
  if (virtual_key == VK_SHIFT) virtual_key = VK_LSHIFT;
  if (virtual_key == VK_CONTROL) virtual_key = VK_LCONTROL;
  if (virtual_key == VK_MENU) virtual_key = VK_LMENU;
  return find([&](const KeyNames& key) { return key.virtual_key == virtual_key; });
}

const KeyNames* find_hid_key(int scan_code) {
  return find([&](const KeyNames& key) { return key.scan_code == scan_code && key.hid_usage != 0; });
}

const KeyNames* find_by_hid_usage(int usage) {
  return usage == 0 ? nullptr : find([&](const KeyNames& key) { return key.hid_usage == usage; });
}

}  // namespace corvane::platform
