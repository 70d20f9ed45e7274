#include "gui/maps/map_viewer.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <algorithm>

#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr double ZOOM_STEP = 1.15;
constexpr double SMALLEST_SCALE = 0.1;
constexpr double LARGEST_SCALE = 5.0;
constexpr QRgb BACKGROUND = 0xff1a1a2e;

}  // namespace

QRect place_below(QRect panel, QRect screen) {
  const int right_most = screen.x() + screen.width() - panel.width();
  const int lowest = screen.y() + screen.height() - panel.height();
  return {QPoint(std::max(screen.x(), std::min(panel.x(), right_most)),
                 std::max(screen.y(), std::min(panel.y() + panel.height(), lowest))),
          panel.size()};
}

MapViewer::MapViewer(QWidget& panel, const std::string& title, const std::filesystem::path& file)
    // A dialog stays above the panel, which stays above all other windows and would hide it.
    : QWidget(&panel, Qt::Dialog | Qt::WindowMinMaxButtonsHint | Qt::WindowCloseButtonHint), picture_(file) {
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_OpaquePaintEvent);
  setWindowTitle(to_qt(title));
  // Both windows get the same frame, so the frames are what has to fit.
  move(place_below(panel.frameGeometry(), panel.screen()->availableGeometry()).topLeft());
  resize(panel.size());
}

QRect MapViewer::picture_place() const {
  const QSize size(std::max(1, static_cast<int>(picture_.size().width() * scale_)),
                   std::max(1, static_cast<int>(picture_.size().height() * scale_)));
  return {QPoint(width() / 2 - size.width() / 2, height() / 2 - size.height() / 2) + dragged_, size};
}

void MapViewer::paintEvent(QPaintEvent* event) {
  QPainter painter(this);
  painter.fillRect(event->rect(), QColor(BACKGROUND));
  picture_.paint(painter, picture_place(), event->rect());
}

void MapViewer::resizeEvent(QResizeEvent*) {
  dragged_ = {};
}

void MapViewer::wheelEvent(QWheelEvent* event) {
  event->accept();
  // A fast wheel's many notches at once are a single step, too.
  const int notches = wheel_.add(event->angleDelta().y());
  if (notches != 0) zoom(notches > 0 ? ZOOM_STEP : 1 / ZOOM_STEP);
}

void MapViewer::zoom(double factor) {
  const double scale = std::clamp(scale_ * factor, SMALLEST_SCALE, LARGEST_SCALE);
  if (scale == scale_) return;
  scale_ = scale;
  dragged_ = {};
  update();
}

void MapViewer::mousePressEvent(QMouseEvent* event) {
  pointer_ = event->position().toPoint();
}

void MapViewer::mouseMoveEvent(QMouseEvent* event) {
  const QPoint pointer = event->position().toPoint();
  if (event->buttons() & Qt::LeftButton) {
    dragged_ += pointer - pointer_;
    update();
  }
  pointer_ = pointer;
}

}  // namespace corvane
