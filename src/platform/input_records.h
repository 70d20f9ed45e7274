#pragma once

#include <cstdint>

// Strokes as `SendInput` takes them, laid out as Windows lays them out, so that a port to Windows hands them
// over as they are.
namespace corvane::platform {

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

}  // namespace corvane::platform
