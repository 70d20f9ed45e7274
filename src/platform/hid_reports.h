#pragma once

#include <cstdint>
#include <string_view>

// How programs and the virtual keyboard and mouse of the driver "ombrel" speak with each other.
namespace corvane::platform {

inline constexpr std::string_view GUID_DEVINTERFACE_OMBREL = "{86BD5970-957A-468E-8397-DDADE953AA64}";

// Modifiers, usage, action. The report tells what is down from now on; action 0 lets go of everything.
inline constexpr std::uint32_t IOCTL_VKB_KEY_EVENT = 0x000B2000;
// Buttons, then the signed relative movement dx, dy and the wheel.
inline constexpr std::uint32_t IOCTL_VKB_MOUSE_EVENT = 0x000B2004;

inline constexpr std::uint8_t MOUSE_BUTTON_LEFT = 1;

}  // namespace corvane::platform
