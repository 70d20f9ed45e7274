#pragma once

#include <QPointF>
#include <string>
#include <vector>

#include "gui/screen_reader/picture_window.h"

namespace corvane {

// The player draws a rectangle for each title, one after the other: Enter takes it, Esc and the close button
// leave it out. It stays one window for all of them: between two windows, keys would reach the game.
class MarkingWindow : public PictureWindow {
 public:
  MarkingWindow(QWidget& panel, Picture picture, std::vector<std::string> titles);

  // One for each title once the window is accepted; those left out have no area.
  const std::vector<PixelRect>& marks() const { return marks_; }

 protected:
  void paint_over(QPainter& painter) override;
  void press(int key) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void closeEvent(QCloseEvent* event) override;

 private:
  PixelRect drawn() const;
  void take(const PixelRect& mark);

  const std::vector<std::string> titles_;
  std::vector<PixelRect> marks_;
  // Two corners of the rectangle under way, in the picture's pixels.
  QPointF from_;
  QPointF to_;
};

}  // namespace corvane
