#pragma once

#include "gui/screen_reader/picture_window.h"
#include "screen/overlay.h"

namespace corvane {

// Shows where the regions lie, until any key is pressed.
class PreviewWindow : public PictureWindow {
 public:
  PreviewWindow(QWidget& panel, Picture picture, Overlay overlay);

  // Before the keys that have a meaning in all other windows of the program.
  bool eventFilter(QObject* receiver, QEvent* event) override;

 protected:
  void paint_over(QPainter& painter) override;

 private:
  const Overlay overlay_;
};

}  // namespace corvane
