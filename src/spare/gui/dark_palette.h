#pragma once

#include <string_view>

// Bars and marked rows take their colours from it, texts and grounds stay light.
namespace corvane::theme {

inline constexpr std::string_view BG_MAIN = "#0d1117";
inline constexpr std::string_view BG_CARD = "#161b22";
inline constexpr std::string_view BG_INPUT = "#21262d";
inline constexpr std::string_view BORDER = "#30363d";
inline constexpr std::string_view TEXT_PRIMARY = "#c9d1d9";
inline constexpr std::string_view TEXT_SECONDARY = "#8b949e";
inline constexpr std::string_view TEXT_MUTED = "#484f58";
inline constexpr std::string_view ACCENT_GREEN = "#3fb950";
inline constexpr std::string_view ACCENT_RED = "#f85149";
inline constexpr std::string_view ACCENT_YELLOW = "#d29922";
inline constexpr std::string_view ACCENT_BLUE = "#58a6ff";
inline constexpr std::string_view ACTIVE_ROW_BG = "#0d2818";
inline constexpr std::string_view ACTIVE_ROW_BORDER = "#238636";

struct BarColors {
  std::string_view trough;
  std::string_view bar;
};
inline constexpr BarColors HP_SAFE{"#24282D", "#1E9E5A"};
inline constexpr BarColors HP_WARNING{"#24282D", "#E68600"};
inline constexpr BarColors HP_DANGER{"#24282D", "#D9392F"};
inline constexpr BarColors MP{"#24282D", "#2A7BE4"};

}  // namespace corvane::theme
