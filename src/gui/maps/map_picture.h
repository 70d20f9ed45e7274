#pragma once

#include <QImage>
#include <QPainter>
#include <filesystem>
#include <vector>

namespace corvane {

// A map's picture, painted at any size. Only the part that is seen costs time and memory, and nothing
// that is thin on the map gets lost when it is made small.
class MapPicture {
 public:
  explicit MapPicture(const std::filesystem::path& file);  // throws when it isn't a picture

  QSize size() const { return halvings_.front().size(); }
  // `place` is where the whole picture goes, `seen` the part of the window that is painted.
  void paint(QPainter& painter, QRect place, QRect seen);

 private:
  const QImage& halved_down_to(int width);

  std::vector<QImage> halvings_;  // the picture as it is, then each half as large as the one before
};

}  // namespace corvane
