#include "platform/input_calls.h"

#include <xcb/xtest.h>

#include <algorithm>
#include <bit>
#include <chrono>
#include <limits>
#include <thread>
#include <vector>

#include "platform/key_codes.h"
#include "platform/x_connection.h"
#include "platform/x_keyboard_extension.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;

constexpr xcb_keycode_t NO_KEYCODE = 0;
constexpr std::uint8_t LEFT_BUTTON = 1;

// The key that gives it in the layout in force, if possible without a modifier. Read anew each time: the
// player may switch layouts at any moment.
xcb_keycode_t find_keycode_of(XConnection& x, xcb_keysym_t keysym) {
  const xcb_keycode_t first = xcb_get_setup(x.get())->min_keycode;
  const auto count = static_cast<std::uint8_t>(xcb_get_setup(x.get())->max_keycode - first + 1);
  const auto mapping =
      x.reply(xcb_get_keyboard_mapping_reply, xcb_get_keyboard_mapping(x.get(), first, count));
  if (!mapping) return NO_KEYCODE;
  const xcb_keysym_t* const keysyms = xcb_get_keyboard_mapping_keysyms(mapping.get());
  const int length = xcb_get_keyboard_mapping_keysyms_length(mapping.get());
  const int per_key = mapping->keysyms_per_keycode;
  for (int level = 0; level < per_key; ++level) {
    for (int at = level; at < length; at += per_key) {
      if (keysyms[at] == keysym) return static_cast<xcb_keycode_t>(first + at / per_key);
    }
  }
  return NO_KEYCODE;
}

// Whether the key gives it in the layout in force, with or without a modifier.
bool gives(XConnection& x, xcb_keycode_t key, xcb_keysym_t keysym) {
  const auto mapping = x.reply(xcb_get_keyboard_mapping_reply, xcb_get_keyboard_mapping(x.get(), key, 1));
  if (!mapping) return false;
  const xcb_keysym_t* const keysyms = xcb_get_keyboard_mapping_keysyms(mapping.get());
  const xcb_keysym_t* const end = keysyms + xcb_get_keyboard_mapping_keysyms_length(mapping.get());
  return std::find(keysyms, end, keysym) != end;
}

std::vector<xcb_keycode_t> keys_down(XConnection& x) {
  std::vector<xcb_keycode_t> down;
  const auto keymap = x.reply(xcb_query_keymap_reply, xcb_query_keymap(x.get()));
  for (int code = 0; keymap && code < 256; ++code) {
    if (keymap->keys[code / 8] >> (code % 8) & 1) down.push_back(static_cast<xcb_keycode_t>(code));
  }
  return down;
}

// By its place on the keyboard, or by what it gives in the layout.
xcb_keycode_t find_keycode(XConnection& x, int virtual_key, int scan_code, std::uint32_t flags) {
  if (flags & KEYEVENTF_SCANCODE) {
    const KeyNames* const key = find_by_scan_code(scan_code, flags & KEYEVENTF_EXTENDEDKEY);
    return key ? key->x_keycode() : NO_KEYCODE;
  }
  const KeyNames* const key = find_by_virtual_key(virtual_key);
  return key ? find_keycode_of(x, key->keysym) : NO_KEYCODE;
}

bool fake_input(XConnection& x, std::uint8_t type, std::uint8_t detail) {
  if (!x.has_xtest()) return false;
  return x.succeeded(xcb_test_fake_input_checked(x.get(), type, detail, XCB_CURRENT_TIME, XCB_NONE, 0, 0, 0));
}

xcb_void_cookie_t fake_left_button(XConnection& x, bool down) {
  return xcb_test_fake_input_checked(x.get(), down ? XCB_BUTTON_PRESS : XCB_BUTTON_RELEASE, LEFT_BUTTON,
                                     XCB_CURRENT_TIME, XCB_NONE, 0, 0, 0);
}

// Window managers hold each click back until they have looked at it. What comes meanwhile would be lost, or
// land where the cursor goes next. Until they let go of it, the server says that the button is still down.
void wait_until_window_manager_lets_go(XConnection& x) {
  const auto end = std::chrono::steady_clock::now() + 100ms;
  while (std::chrono::steady_clock::now() < end) {
    const auto pointer = x.reply(xcb_query_pointer_reply, xcb_query_pointer(x.get(), x.root()));
    if (!pointer || !(pointer->mask & XCB_BUTTON_MASK_1)) break;
    std::this_thread::sleep_for(100us);
  }
}

xcb_void_cookie_t move_cursor(XConnection& x, WinPoint place) {
  const auto clamped = [](int coordinate) {
    using Limits = std::numeric_limits<std::int16_t>;
    return static_cast<std::int16_t>(std::clamp<int>(coordinate, Limits::min(), Limits::max()));
  };
  return xcb_warp_pointer_checked(x.get(), XCB_NONE, x.root(), 0, 0, 0, 0, clamped(place.x),
                                  clamped(place.y));
}

std::optional<WinPoint> cursor_of(XConnection& x) {
  const auto pointer = x.reply(xcb_query_pointer_reply, xcb_query_pointer(x.get(), x.root()));
  if (!pointer) return std::nullopt;
  return WinPoint{pointer->root_x, pointer->root_y};
}

}  // namespace

bool SendInput(const WinInput& input) {
  if (input.type == INPUT_MOUSE) return mouse_event(input.u.mi.dwFlags);
  if (input.type != INPUT_KEYBOARD || input.u.ki.dwFlags & KEYEVENTF_UNICODE) return false;
  const auto x = XConnection::shared();
  if (!x) return false;
  const WinKeyboardInput& stroke = input.u.ki;
  const xcb_keycode_t keycode = find_keycode(*x, stroke.wVk, stroke.wScan, stroke.dwFlags);
  if (keycode == NO_KEYCODE) return false;
  return fake_input(*x, stroke.dwFlags & KEYEVENTF_KEYUP ? XCB_KEY_RELEASE : XCB_KEY_PRESS, keycode);
}

bool keybd_event(std::uint8_t virtual_key, std::uint8_t scan_code, std::uint32_t flags) {
  const auto x = XConnection::shared();
  if (!x) return false;
  const xcb_keycode_t keycode = find_keycode(*x, virtual_key, scan_code, flags);
  const auto focus = x->reply(xcb_get_input_focus_reply, xcb_get_input_focus(x->get()));
  const auto pointer = x->reply(xcb_query_pointer_reply, xcb_query_pointer(x->get(), x->root()));
  if (keycode == NO_KEYCODE || !pointer || !focus || focus->focus <= XCB_INPUT_FOCUS_POINTER_ROOT)
    return false;

  xcb_key_press_event_t event{};
  event.response_type = flags & KEYEVENTF_KEYUP ? XCB_KEY_RELEASE : XCB_KEY_PRESS;
  event.detail = keycode;
  event.time = XCB_CURRENT_TIME;
  event.root = x->root();
  event.event = focus->focus;
  event.root_x = pointer->root_x;
  event.root_y = pointer->root_y;
  event.state = pointer->mask;
  event.same_screen = true;
  const std::uint32_t mask = flags & KEYEVENTF_KEYUP ? XCB_EVENT_MASK_KEY_RELEASE : XCB_EVENT_MASK_KEY_PRESS;
  return x->succeeded(
      xcb_send_event_checked(x->get(), true, focus->focus, mask, reinterpret_cast<const char*>(&event)));
}

bool mouse_event(std::uint32_t flags) {
  const auto x = XConnection::shared();
  if (!x || !x->has_xtest() || (flags != MOUSEEVENTF_LEFTDOWN && flags != MOUSEEVENTF_LEFTUP)) return false;
  const bool sent = x->succeeded(fake_left_button(*x, flags == MOUSEEVENTF_LEFTDOWN));
  if (flags == MOUSEEVENTF_LEFTUP) wait_until_window_manager_lets_go(*x);
  return sent;
}

std::optional<WinPoint> left_button_at(bool down, WinPoint place) {
  const auto x = XConnection::shared();
  if (!x || !x->has_xtest()) return std::nullopt;
  // A busy server may turn to another program after any request, and the player's hand with it.
  xcb_grab_server(x->get());
  xcb_discard_reply(x->get(), move_cursor(*x, place).sequence);
  const auto stroke = fake_left_button(*x, down);
  const auto pointer = cursor_of(*x);
  xcb_ungrab_server(x->get());
  xcb_flush(x->get());
  if (!x->succeeded(stroke)) return std::nullopt;
  if (!down) wait_until_window_manager_lets_go(*x);
  return pointer;
}

bool SetCursorPos(int x_position, int y_position) {
  const auto x = XConnection::shared();
  return x && x->succeeded(move_cursor(*x, {x_position, y_position}));
}

std::optional<WinPoint> GetCursorPos() {
  const auto x = XConnection::shared();
  return x ? cursor_of(*x) : std::nullopt;
}

void release_all_input() {
  const auto x = XConnection::shared();
  if (!x) return;
  for (const xcb_keycode_t key : keys_down(*x)) fake_input(*x, XCB_KEY_RELEASE, key);
  if (GetAsyncKeyState(VK_LBUTTON)) fake_input(*x, XCB_BUTTON_RELEASE, LEFT_BUTTON);
}

std::uint16_t GetAsyncKeyState(int virtual_key) {
  constexpr std::uint16_t DOWN = 0x8000;
  if (virtual_key == VK_SHIFT) return GetAsyncKeyState(VK_LSHIFT) | GetAsyncKeyState(VK_RSHIFT);
  if (virtual_key == VK_CONTROL) return GetAsyncKeyState(VK_LCONTROL) | GetAsyncKeyState(VK_RCONTROL);
  const auto x = XConnection::shared();
  if (!x) return 0;
  if (virtual_key == VK_LBUTTON) {
    const auto pointer = x->reply(xcb_query_pointer_reply, xcb_query_pointer(x->get(), x->root()));
    return pointer && pointer->mask & XCB_BUTTON_MASK_1 ? DOWN : 0;
  }
  const KeyNames* const key = find_by_virtual_key(virtual_key);
  if (!key) return 0;
  // Asked hundreds of times a second, and mostly no key is down: so never for the whole layout.
  return std::ranges::any_of(keys_down(*x), [&](xcb_keycode_t code) { return gives(*x, code, key->keysym); })
             ? DOWN
             : 0;
}

ShortcutModifiers shortcut_modifiers() {
  const auto x = XConnection::shared();
  const auto pointer =
      x ? x->reply(xcb_query_pointer_reply, xcb_query_pointer(x->get(), x->root())) : nullptr;
  if (!pointer) return {};
  return {.control = (pointer->mask & XCB_MOD_MASK_CONTROL) != 0,
          .alt = (pointer->mask & XCB_MOD_MASK_1) != 0,
          .super = (pointer->mask & XCB_MOD_MASK_4) != 0};
}

std::optional<std::string> GetKeyboardLayout() {
  // A connection of its own: from here on the server treats it as one that knows the keyboard extension.
  const auto x = XConnection::open();
  if (!x || !x->reply(xcb_xkb_use_extension_reply,
                      xcb_xkb_use_extension(x->get(), XCB_XKB_MAJOR_VERSION, XCB_XKB_MINOR_VERSION))) {
    return std::nullopt;
  }
  const auto state = x->reply(xcb_xkb_get_state_reply, xcb_xkb_get_state(x->get(), XCB_XKB_ID_USE_CORE_KBD));
  const auto names = x->reply(xcb_xkb_get_names_reply, xcb_xkb_get_names(x->get(), XCB_XKB_ID_USE_CORE_KBD,
                                                                         XCB_XKB_NAME_DETAIL_GROUP_NAMES));
  if (!state || !names || !(names->groupNames >> state->group & 1)) return std::nullopt;
  // The names of those layouts that have one, in order.
  const auto* const atoms = static_cast<const xcb_atom_t*>(xcb_xkb_get_names_value_list(names.get()));
  const int before = std::popcount(names->groupNames & ((1U << state->group) - 1));
  const auto name = x->reply(xcb_get_atom_name_reply, xcb_get_atom_name(x->get(), atoms[before]));
  if (!name) return std::nullopt;
  return std::string(xcb_get_atom_name_name(name.get()),
                     static_cast<std::size_t>(xcb_get_atom_name_name_length(name.get())));
}

}  // namespace corvane::platform
