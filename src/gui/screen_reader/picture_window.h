#pragma once

#include <QDialog>
#include <QImage>

#include "gui/key_repeats.h"
#include "screen/picture.h"

namespace corvane {

// A window over the panel with a picture of the game: pixel for pixel where the screen has the room, else
// smaller. The panel takes no input while it is open, and no key has the meaning of all other windows but
// PageDown, which still stops auto click.
class PictureWindow : public QDialog {
 public:
  PictureWindow(QWidget& panel, Picture picture);

  QRectF picture_place() const;  // in the window

  bool eventFilter(QObject* receiver, QEvent* event) override;

 protected:
  // The picture's own pixel under a place in the window; for places outside, the nearest on its edge.
  QPointF in_picture(QPointF in_window) const;

  void paintEvent(QPaintEvent* event) override;
  // What lies over the picture, in the picture's pixels.
  virtual void paint_over(QPainter& painter) = 0;
  virtual void press(int key) = 0;  // once, however long the player holds it

 private:
  const Picture picture_;  // holds the image's pixels
  const QImage image_;
  KeyRepeats repeats_;
};

}  // namespace corvane
