#include "gui/status_colors.h"

namespace corvane {

std::string_view hex_color(TextColor color) {
  switch (color) {
    case TextColor::Info:
      return "#1B6CA8";
    case TextColor::Success:
      return "#1B7F3A";
    case TextColor::Warning:
      return "#9A5700";
    case TextColor::Danger:
      return "#B3261E";
    case TextColor::Muted:
      return "#666666";
  }
  return {};
}

TextColor resolve_status_color(std::string_view text, std::span<const StatusWord> words,
                               TextColor otherwise) {
  // Whatever the card was about to do: nothing works without the game.
  if (text.find("找不到遊戲視窗") != std::string_view::npos) return TextColor::Danger;
  for (const StatusWord& entry : words) {
    if (text.find(entry.word) != std::string_view::npos) return entry.color;
  }
  return otherwise;
}

}  // namespace corvane
