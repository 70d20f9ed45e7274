#pragma once

#include <QMargins>
#include <QPoint>
#include <QRect>
#include <QSize>

class QWidget;

namespace corvane {

// Where a window goes beside the game: above it, below it, on its right or on its left, wherever there is
// room first; otherwise in a corner on the right, where it covers none of the lists that we click in the
// game. Both are measured with their frames.
QPoint place_beside_game(QSize window, QRect game, QRect desktop);

// What the window manager puts around a window, also before the window is shown.
QMargins frame_around(QWidget& window);

// Gives a window that isn't shown yet this size, or less where the screen has no room for it and its frame.
void resize_on_screen(QWidget& window, QSize wanted);

}  // namespace corvane
