#include "gui/screen_reader/preview_window.h"

#include <QPainter>
#include <utility>

namespace corvane {
namespace {

QColor color_of(const OverlayColour& colour) {
  return {colour.red, colour.green, colour.blue};
}

}  // namespace

PreviewWindow::PreviewWindow(QWidget& panel, Picture picture, Overlay overlay)
    : PictureWindow(panel, std::move(picture)), overlay_(std::move(overlay)) {
  setWindowTitle("ScreenInfo Region Preview (Press Any Key To Close)");
}

void PreviewWindow::paint_over(QPainter& painter) {
  for (const auto& [rect, colour, thickness] : overlay_.outlines) {
    painter.setPen(QPen(color_of(colour), thickness));
    painter.drawRect(rect.x, rect.y, rect.width, rect.height);
  }
  for (const auto& [text, x, baseline, colour, font_height] : overlay_.texts) {
    QFont font = painter.font();
    font.setPixelSize(font_height);
    font.setBold(true);
    painter.setFont(font);
    // With a shadow: it may stand on the game's own texts.
    for (const auto& [offset, color] : {std::pair(1, QColor(Qt::black)), std::pair(0, color_of(colour))}) {
      painter.setPen(color);
      painter.drawText(x + offset, baseline + offset, QString::fromStdString(text));
    }
  }
}

}  // namespace corvane
