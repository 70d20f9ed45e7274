#pragma once

#include <cstdint>

// The records and flags that the desktop calls take, laid out as Windows lays them out, so that a
// port to Windows hands them over as they are.
namespace corvane::platform {

// A top-level window; 0 is none.
using WindowHandle = std::uintptr_t;
inline constexpr WindowHandle NO_WINDOW = 0;

struct WinPoint {
  std::int32_t x;
  std::int32_t y;
  bool operator==(const WinPoint&) const = default;
};

struct WinRect {
  std::int32_t left;
  std::int32_t top;
  std::int32_t right;
  std::int32_t bottom;
  bool operator==(const WinRect&) const = default;
};

using ULONG_PTR = std::uintptr_t;

struct WinKeyboardInput {
  std::uint16_t wVk;
  std::uint16_t wScan;
  std::uint32_t dwFlags;
  std::uint32_t time;
  ULONG_PTR dwExtraInfo;
};

struct WinMouseInput {
  std::int32_t dx;
  std::int32_t dy;
  std::uint32_t mouseData;
  std::uint32_t dwFlags;
  std::uint32_t time;
  ULONG_PTR dwExtraInfo;
};

struct WinHardwareInput {
  std::uint32_t uMsg;
  std::uint16_t wParamL;
  std::uint16_t wParamH;
};

union WinInputUnion {
  WinMouseInput mi;
  WinKeyboardInput ki;
  WinHardwareInput hi;
};

struct WinInput {
  std::uint32_t type;
  WinInputUnion u;
};
static_assert(sizeof(WinInput) == (sizeof(void*) == 8 ? 40 : 28));

inline constexpr std::uint32_t INPUT_MOUSE = 0;
inline constexpr std::uint32_t INPUT_KEYBOARD = 1;

inline constexpr std::uint32_t KEYEVENTF_EXTENDEDKEY = 0x0001;
inline constexpr std::uint32_t KEYEVENTF_KEYUP = 0x0002;
inline constexpr std::uint32_t KEYEVENTF_UNICODE = 0x0004;
inline constexpr std::uint32_t KEYEVENTF_SCANCODE = 0x0008;

inline constexpr std::uint32_t MOUSEEVENTF_LEFTDOWN = 0x0002;
inline constexpr std::uint32_t MOUSEEVENTF_LEFTUP = 0x0004;

// Virtual keys; letters and digits go by their characters.
inline constexpr int VK_LBUTTON = 0x01;
inline constexpr int VK_BACK = 0x08;
inline constexpr int VK_TAB = 0x09;
inline constexpr int VK_RETURN = 0x0D;
inline constexpr int VK_SHIFT = 0x10;  // either one
inline constexpr int VK_CONTROL = 0x11;
inline constexpr int VK_MENU = 0x12;  // Alt
inline constexpr int VK_ESCAPE = 0x1B;
inline constexpr int VK_SPACE = 0x20;
inline constexpr int VK_PAGEUP = 0x21;
inline constexpr int VK_PAGEDOWN = 0x22;
inline constexpr int VK_END = 0x23;
inline constexpr int VK_HOME = 0x24;
inline constexpr int VK_LEFT = 0x25;
inline constexpr int VK_UP = 0x26;
inline constexpr int VK_RIGHT = 0x27;
inline constexpr int VK_DOWN = 0x28;
inline constexpr int VK_INSERT = 0x2D;
inline constexpr int VK_DELETE = 0x2E;
inline constexpr int VK_F1 = 0x70;  // the other F keys follow
inline constexpr int VK_LSHIFT = 0xA0;
inline constexpr int VK_RSHIFT = 0xA1;
inline constexpr int VK_LCONTROL = 0xA2;
inline constexpr int VK_RCONTROL = 0xA3;
inline constexpr int VK_LMENU = 0xA4;

}  // namespace corvane::platform
