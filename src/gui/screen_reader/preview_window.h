#pragma once

#include "gui/screen_reader/picture_window.h"
#include "screen/regions/overlay.h"

namespace corvane {

// Shows where the regions lie, until any key is pressed.
class PreviewWindow : public PictureWindow {
 public:
  PreviewWindow(QWidget& panel, Picture picture, Overlay overlay);

 protected:
  void paint_over(QPainter& painter) override;
  void press(int) override { accept(); }

 private:
  const Overlay overlay_;
};

}  // namespace corvane
