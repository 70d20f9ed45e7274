#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// How programs and the virtual keyboard and mouse of the driver "ombrel" speak with each other.
namespace corvane::platform {

inline constexpr std::string_view GUID_DEVINTERFACE_OMBREL = "{A3F2C8E1-7B4D-4E5F-9A1C-3D8E6F2B7A0C}";

// Modifiers, usage, action. The report tells what is down from now on; action 0 lets go of everything.
inline constexpr std::uint32_t IOCTL_VKB_KEY_EVENT = 0x000B2000;
// Buttons, then the signed relative movement dx, dy and the wheel.
inline constexpr std::uint32_t IOCTL_VKB_MOUSE_EVENT = 0x000B2004;

inline constexpr std::uint8_t MOUSE_BUTTON_LEFT = 1;

struct HidModifier {
  std::uint8_t scan_code;  // set 1
  std::uint8_t bit;
};
inline constexpr HidModifier MOD_LCTRL{29, 1};
inline constexpr HidModifier MOD_LSHIFT{42, 2};
inline constexpr HidModifier MOD_LALT{56, 4};
inline constexpr std::array MODIFIERS{MOD_LCTRL, MOD_LSHIFT, MOD_LALT};

struct HidKey {
  std::uint8_t scan_code;  // set 1
  std::uint8_t usage;      // of usage page 0x07
  bool extended = false;   // the key sends its scan code with the E0 prefix
};

// The navigation keys share their scan codes with the numeric pad; here a code always means navigation.
// clang-format off
inline constexpr std::array<HidKey, 66> HID_KEYS{{
    // control
    {1, 41}, {28, 40}, {14, 42}, {15, 43}, {57, 44},
    // modifiers
    {29, 224}, {42, 225}, {56, 226},
    // letters
    {30, 4}, {48, 5}, {46, 6}, {32, 7}, {18, 8}, {33, 9}, {34, 10}, {35, 11}, {23, 12}, {36, 13}, {37, 14},
    {38, 15}, {50, 16}, {49, 17}, {24, 18}, {25, 19}, {16, 20}, {19, 21}, {31, 22}, {20, 23}, {22, 24},
    {47, 25}, {17, 26}, {45, 27}, {21, 28}, {44, 29},
    // digits
    {2, 30}, {3, 31}, {4, 32}, {5, 33}, {6, 34}, {7, 35}, {8, 36}, {9, 37}, {10, 38}, {11, 39},
    // function keys
    {59, 58}, {60, 59}, {61, 60}, {62, 61}, {63, 62}, {64, 63}, {65, 64}, {66, 65}, {67, 66}, {68, 67},
    {87, 68}, {88, 69},
    // navigation
    {82, 73, true}, {83, 76, true}, {71, 74, true}, {79, 77, true}, {73, 75, true}, {81, 78, true},
    {72, 82, true}, {80, 81, true}, {75, 80, true}, {77, 79, true},
}};
// clang-format on

}  // namespace corvane::platform
