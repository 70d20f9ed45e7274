#pragma once

#include <cstdint>

// The strokes that programs hand to the library "interception.dll".
namespace corvane::platform {

struct InterceptionKeyStroke {
  std::uint16_t code;  // set 1
  std::uint16_t state;
  std::uint32_t information;
};
static_assert(sizeof(InterceptionKeyStroke) == 8);

inline constexpr std::uint16_t INTERCEPTION_KEY_DOWN = 0;
inline constexpr std::uint16_t INTERCEPTION_KEY_UP = 1;
inline constexpr std::uint16_t INTERCEPTION_KEY_E0 = 2;

struct InterceptionMouseStroke {
  std::uint16_t state;
  std::uint16_t flags;
  std::int16_t rolling;
  std::int32_t x;
  std::int32_t y;
  std::uint32_t information;
};
static_assert(sizeof(InterceptionMouseStroke) == 20);

inline constexpr std::uint16_t INTERCEPTION_LEFT_DOWN = 1;
inline constexpr std::uint16_t INTERCEPTION_LEFT_UP = 2;

}  // namespace corvane::platform
