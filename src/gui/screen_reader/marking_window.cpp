#include "gui/screen_reader/marking_window.h"

#include <QCloseEvent>
#include <QMouseEvent>
#include <QPainter>
#include <utility>

#include "gui/widgets.h"

namespace corvane {

MarkingWindow::MarkingWindow(QWidget& panel, Picture picture, std::vector<std::string> titles)
    : PictureWindow(panel, std::move(picture)), titles_(std::move(titles)) {
  setCursor(Qt::CrossCursor);
  setWindowTitle(to_qt(titles_.front()));
}

PixelRect MarkingWindow::drawn() const {
  const QPoint first = from_.toPoint();
  const QPoint second = to_.toPoint();
  return {std::min(first.x(), second.x()), std::min(first.y(), second.y()), std::abs(first.x() - second.x()),
          std::abs(first.y() - second.y())};
}

void MarkingWindow::take(const PixelRect& mark) {
  marks_.push_back(mark);
  if (marks_.size() == titles_.size()) return accept();
  from_ = to_ = {};
  setWindowTitle(to_qt(titles_[marks_.size()]));
  update();
}

void MarkingWindow::paint_over(QPainter& painter) {
  const auto [x, y, width, height] = drawn();
  if (width <= 0 && height <= 0) return;
  // Seen on every ground, and as thin on a picture that is shown smaller.
  QPen pen(Qt::black, 3);
  pen.setCosmetic(true);
  painter.setPen(pen);
  painter.drawRect(x, y, width, height);
  pen.setColor(QColor(255, 200, 0));
  pen.setWidth(1);
  painter.setPen(pen);
  painter.drawRect(x, y, width, height);
}

void MarkingWindow::mousePressEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton) return;
  from_ = to_ = in_picture(event->position());
  update();
}

void MarkingWindow::mouseMoveEvent(QMouseEvent* event) {
  if (!(event->buttons() & Qt::LeftButton)) return;
  to_ = in_picture(event->position());
  update();
}

void MarkingWindow::press(int key) {
  if (key == Qt::Key_Return || key == Qt::Key_Enter) take(drawn());
  if (key == Qt::Key_Escape) take({});
}

void MarkingWindow::closeEvent(QCloseEvent* event) {
  event->ignore();
  take({});
}

}  // namespace corvane
