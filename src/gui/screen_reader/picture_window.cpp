#include "gui/screen_reader/picture_window.h"

#include <QApplication>
#include <QPaintEvent>
#include <QPainter>
#include <QWindow>
#include <algorithm>
#include <utility>

#include "gui/widgets.h"
#include "gui/window_placement.h"

namespace corvane {
namespace {

constexpr QSize LEAST_SIZE(480, 160);  // for small pictures: the title has to be read
constexpr QRgb BACKGROUND = 0xff1a1a2e;

}  // namespace

PictureWindow::PictureWindow(QWidget& panel, Picture picture)
    // A dialog stays above the panel, which stays above all other windows.
    : QDialog(&panel, Qt::Dialog | Qt::WindowMaximizeButtonHint | Qt::WindowCloseButtonHint),
      picture_(std::move(picture)),
      image_(picture_.row(0), picture_.width(), picture_.height(), qsizetype(picture_.stride()),
             QImage::Format_BGR888) {
  setAttribute(Qt::WA_DeleteOnClose);
  setWindowModality(Qt::ApplicationModal);
  resize_on_screen(*this, (image_.size() / devicePixelRatioF()).expandedTo(LEAST_SIZE));
  qApp->installEventFilter(this);
}

bool PictureWindow::eventFilter(QObject* receiver, QEvent* event) {
  const bool key = event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease;
  if (!key || receiver != windowHandle()) return false;
  const auto& stroke = static_cast<QKeyEvent&>(*event);
  if (repeats_.is_new_press(stroke)) press(stroke.key());
  return event->type() == QEvent::KeyPress && stroke.key() != Qt::Key_PageDown;
}

QRectF PictureWindow::picture_place() const {
  const QSizeF size = image_.size();
  const double scale = std::min({1 / devicePixelRatioF(), width() / size.width(), height() / size.height()});
  const QSizeF shown = size * scale;
  // On whole pixels, so that nothing blurs.
  const QPoint corner((width() - int(shown.width())) / 2, (height() - int(shown.height())) / 2);
  return {corner, shown};
}

QPointF PictureWindow::in_picture(QPointF in_window) const {
  const QRectF place = picture_place();
  const QPointF off = in_window - place.topLeft();
  return {std::clamp(off.x() / place.width(), 0.0, 1.0) * image_.width(),
          std::clamp(off.y() / place.height(), 0.0, 1.0) * image_.height()};
}

void PictureWindow::paintEvent(QPaintEvent* event) {
  QPainter painter(this);
  painter.fillRect(event->rect(), QColor(BACKGROUND));
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  const QRectF place = picture_place();
  painter.translate(place.topLeft());
  painter.scale(place.width() / image_.width(), place.height() / image_.height());
  painter.drawImage(QPoint(0, 0), image_);
  paint_over(painter);
}

}  // namespace corvane
