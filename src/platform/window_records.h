#pragma once

#include <cstdint>

// Windows and places on the desktop, laid out as Windows lays them out, so that a port to Windows hands them
// over as they are.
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

}  // namespace corvane::platform
