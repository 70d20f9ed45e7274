#include "gui/window_placement.h"

#include <xcb/xcb.h>

#include <QApplication>
#include <QScreen>
#include <QWidget>
#include <algorithm>
#include <cmath>

#include "platform/window_calls.h"

namespace corvane {
namespace {

constexpr int MARGIN = 4;

// Toward minus infinity, also for a window wider than the game.
int half(int length) {
  return length >= 0 ? length / 2 : -((1 - length) / 2);
}

}  // namespace

QPoint place_beside_game(QSize window, QRect game, QRect desktop) {
  const auto held = [](int position, int length, int first, int room) {
    return std::max(first, std::min(position, first + room - length));
  };
  const int right = game.x() + game.width();
  const int bottom = game.y() + game.height();
  const int centred =
      held(game.x() + half(game.width() - window.width()), window.width(), desktop.x(), desktop.width());
  const int level = held(game.y(), window.height(), desktop.y(), desktop.height());

  if (const int y = game.y() - window.height() - MARGIN; y >= desktop.y()) return {centred, y};
  if (const int y = bottom + MARGIN; y + window.height() <= desktop.y() + desktop.height())
    return {centred, y};
  if (const int x = right + MARGIN; x + window.width() <= desktop.x() + desktop.width()) return {x, level};
  if (const int x = game.x() - window.width() - MARGIN; x >= desktop.x()) return {x, level};

  // Away from the game's middle, where the character stands, and from its lists, which are on the left.
  const int desktop_bottom = desktop.y() + desktop.height();
  const bool more_room_below = desktop_bottom - bottom > game.y() - desktop.y();
  return {
      held(desktop.x() + desktop.width(), window.width(), desktop.x(), desktop.width()),
      held(more_room_below ? desktop_bottom : desktop.y(), window.height(), desktop.y(), desktop.height())};
}

QMargins frame_around(QWidget& window) {
  const WId handle = window.winId();
  // The window manager can only answer for a window that the desktop has heard of.
  if (const auto* desktop = qApp->nativeInterface<QNativeInterface::QX11Application>()) {
    xcb_flush(desktop->connection());
  }
  const auto frame = platform::ExpectedFrame(handle);
  if (!frame) return {};
  const auto scaled = [&](int length) {
    return static_cast<int>(std::ceil(length / window.devicePixelRatioF()));
  };
  return {scaled(frame->left), scaled(frame->top), scaled(frame->right), scaled(frame->bottom)};
}

void resize_on_screen(QWidget& window, QSize wanted) {
  const QSize room = window.screen()->availableSize().shrunkBy(frame_around(window));
  window.setMinimumSize(window.minimumSize().boundedTo(room));
  window.resize(wanted.boundedTo(room));
}

}  // namespace corvane
