#include "gui/window_placement.h"

#include <algorithm>

namespace corvane {
namespace {

constexpr int MARGIN = 4;

// Toward minus infinity, also for a window wider than the game.
int half(int length) {
  return length >= 0 ? length / 2 : -((1 - length) / 2);
}

}  // namespace

QPoint place_beside_game(QSize window, QRect game, QSize screen) {
  const int right = game.x() + game.width();
  const int bottom = game.y() + game.height();
  const int centred =
      std::max(0, std::min(game.x() + half(game.width() - window.width()), screen.width() - window.width()));

  if (const int y = game.y() - window.height() - MARGIN; y >= 0) return {centred, y};
  if (const int y = bottom + MARGIN; y + window.height() <= screen.height()) return {centred, y};
  if (const int x = right + MARGIN; x + window.width() <= screen.width()) return {x, game.y()};
  if (const int x = game.x() - window.width() - MARGIN; x >= 0) return {x, game.y()};
  return {centred, 0};
}

}  // namespace corvane
