#pragma once

#include <QPoint>
#include <QRect>
#include <QSize>

namespace corvane {

// Where a window of this size goes beside the game: above it, below it, on its right or on its left,
// wherever there is room first; otherwise at the top of the screen.
QPoint place_beside_game(QSize window, QRect game, QSize screen);

}  // namespace corvane
