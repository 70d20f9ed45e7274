#include "gui/maps/map_picture.h"

#include <QImageReader>
#include <algorithm>
#include <stdexcept>

#include "base/paths.h"

namespace corvane {
namespace {

// Enough for the largest maps; a broken file must not ask for more.
constexpr int LARGEST_PICTURE_MB = 512;

QImage read_picture(const std::filesystem::path& file) {
  if (!is_file(file)) throw std::runtime_error("找不到圖片：" + file.string());
  QImageReader::setAllocationLimit(LARGEST_PICTURE_MB);
  QImageReader reader(QString::fromStdString(file.string()));
  reader.setDecideFormatFromContent(true);
  QImage picture = reader.read();
  if (picture.isNull()) {
    throw std::runtime_error("無法讀取圖片：" + file.string() + "：" + reader.errorString().toStdString());
  }
  // What paints fastest.
  picture.convertTo(picture.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
  return picture;
}

// Paints the part of `image`, stretched over `place`, that falls into `seen`.
void paint_part(QPainter& painter, const QImage& image, QRect place, QRect seen) {
  const qreal across = qreal(image.width()) / place.width();
  const qreal down = qreal(image.height()) / place.height();
  const QRect part = seen.translated(-place.topLeft());
  painter.setRenderHint(QPainter::SmoothPixmapTransform, image.size() != place.size());
  painter.drawImage(QRectF(seen), image,
                    QRectF(part.x() * across, part.y() * down, part.width() * across, part.height() * down));
}

}  // namespace

MapPicture::MapPicture(const std::filesystem::path& file) : halvings_{read_picture(file)} {}

void MapPicture::paint(QPainter& painter, QRect place, QRect seen) {
  seen &= place;
  if (seen.isEmpty()) return;
  const qreal pixel_ratio = painter.device()->devicePixelRatioF();
  if (place.width() * pixel_ratio >= size().width()) {
    paint_part(painter, halvings_.front(), place, seen);
    return;
  }
  // Smooth painting looks at the nearest pixels only and would skip thin walls. So this paints at twice the
  // size, from a picture that isn't larger than that, and averages the result down.
  const QSize pixels = (QSizeF(seen.size()) * pixel_ratio).toSize().expandedTo({1, 1});
  QImage twice(pixels * 2, QImage::Format_ARGB32_Premultiplied);
  twice.fill(Qt::transparent);
  {
    QPainter large(&twice);
    large.scale(qreal(twice.width()) / seen.width(), qreal(twice.height()) / seen.height());
    large.translate(-seen.topLeft());
    paint_part(large, halved_down_to(static_cast<int>(place.width() * pixel_ratio * 2)), place, seen);
  }
  painter.drawImage(seen, twice.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

const QImage& MapPicture::halved_down_to(int width) {
  std::size_t level = 0;
  while (halvings_[level].width() > std::max(1, width)) {
    if (++level == halvings_.size()) {
      const QImage& last = halvings_.back();
      halvings_.push_back(
          last.scaled((last.size() / 2).expandedTo({1, 1}), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    }
  }
  return halvings_[level];
}

}  // namespace corvane
