#pragma once

#include <QWidget>
#include <filesystem>
#include <string>

#include "gui/maps/map_picture.h"
#include "gui/wheel_notches.h"

namespace corvane {

// Where a viewer goes that is as large as the panel: below it, or as far up as the screen asks for.
QRect place_below(QRect panel, QRect screen);

// A map in a window of its own: the wheel zooms, the left button drags. It belongs to the panel's window
// and is gone once it is closed.
class MapViewer : public QWidget {
 public:
  MapViewer(QWidget& panel, const std::string& title, const std::filesystem::path& file);  // throws

  QRect picture_place() const;  // in the window; may reach far beyond it

 protected:
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;

 private:
  void zoom(double factor);

  MapPicture picture_;
  double scale_ = 1.0;
  QPoint dragged_;  // off the window's centre
  QPoint pointer_;
  WheelNotches wheel_;
};

}  // namespace corvane
