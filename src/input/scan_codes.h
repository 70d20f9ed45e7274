#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <utility>

// The keys that the program presses in the game: set-1 scan codes without the E0 prefix.
namespace corvane {

inline constexpr int SCAN_ESC = 1;
inline constexpr int SCAN_ENTER = 28;
inline constexpr int SCAN_LEFT_CTRL = 29;
inline constexpr int SCAN_LEFT_SHIFT = 42;
inline constexpr int SCAN_C = 46;
inline constexpr int SCAN_V = 47;
inline constexpr int SCAN_LEFT_ALT = 56;
inline constexpr int SCAN_F4 = 62;
inline constexpr int SCAN_F6 = 64;
inline constexpr int SCAN_INSERT = 82;  // always sent as extended

// By the names that the settings use.
inline constexpr std::array<std::pair<std::string_view, int>, 12> FKEY_SCAN_MAP{{
    {"f1", 59},
    {"f2", 60},
    {"f3", 61},
    {"f4", SCAN_F4},
    {"f5", 63},
    {"f6", SCAN_F6},
    {"f7", 65},
    {"f8", 66},
    {"f9", 67},
    {"f10", 68},
    {"f11", 87},
    {"f12", 88},
}};

constexpr std::optional<int> find_function_key(std::string_view name) {
  for (const auto& [key, scan_code] : FKEY_SCAN_MAP) {
    if (key == name) return scan_code;
  }
  return std::nullopt;
}

}  // namespace corvane
