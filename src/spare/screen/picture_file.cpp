#include "spare/screen/picture_file.h"

#include <QImage>
#include <algorithm>
#include <stdexcept>

namespace corvane {

Picture load_picture(const std::filesystem::path& file) {
  const QImage image = QImage(QString::fromStdString(file.string())).convertToFormat(QImage::Format_BGR888);
  if (image.isNull()) throw std::runtime_error("unreadable picture: " + file.string());
  Picture picture(image.width(), image.height(), 3);
  for (int y = 0; y < image.height(); ++y) {
    std::copy_n(image.constScanLine(y), picture.stride(), picture.row(y));
  }
  return picture;
}

}  // namespace corvane
