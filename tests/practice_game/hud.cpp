#include "tests/practice_game/hud.h"

#include <QEvent>
#include <QFile>
#include <QPainter>
#include <QTimer>

namespace corvane {
namespace {

constexpr QRectF HEALTH{0.02, 0.05, 0.2, 0.04};
constexpr QRectF MAGIC{0.02, 0.1, 0.2, 0.04};
constexpr QRectF CHAT{0.02, 0.7, 0.45, 0.25};
constexpr int LOOK_AT_FILE_MS = 20;

void draw_outlined(QPainter& painter, QPoint baseline, const QString& text, const QColor& colour) {
  painter.setPen(Qt::black);
  for (const QPoint& offset : {QPoint(-1, 0), QPoint(1, 0), QPoint(0, -1), QPoint(0, 1)}) {
    painter.drawText(baseline + offset, text);
  }
  painter.setPen(colour);
  painter.drawText(baseline, text);
}

}  // namespace

Hud::Hud(QString file, QWidget* game) : QWidget(game), file_(std::move(file)) {
  setAttribute(Qt::WA_TransparentForMouseEvents);
  game->installEventFilter(this);
  resize(game->size());
  read_file();
  auto* timer = new QTimer(this);
  connect(timer, &QTimer::timeout, this, &Hud::read_file);
  timer->start(LOOK_AT_FILE_MS);
}

bool Hud::eventFilter(QObject* game, QEvent* event) {
  if (event->type() == QEvent::Resize) resize(parentWidget()->size());
  return QWidget::eventFilter(game, event);
}

void Hud::read_file() {
  QFile file(file_);
  if (!file.open(QIODevice::ReadOnly)) return;
  const QStringList lines = QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts);
  if (lines == lines_) return;
  lines_ = lines;
  update();
}

void Hud::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  QFont font = painter.font();
  font.setPixelSize(16);
  painter.setFont(font);
  const int ascent = painter.fontMetrics().ascent();
  const auto place = [this](const QRectF& part) {
    return QRectF(part.x() * width(), part.y() * height(), part.width() * width(), part.height() * height())
        .toRect();
  };
  const auto draw_bar = [&](const QRectF& part, const QColor& colour, const QString& text) {
    const QRect bar = place(part);
    painter.fillRect(bar, colour);
    draw_outlined(painter, {bar.x() + 12, bar.center().y() + ascent / 2 - 1}, text, Qt::white);
  };
  draw_bar(HEALTH, "#8c1c1c", lines_.value(0));
  draw_bar(MAGIC, "#1c3c8c", lines_.value(1));

  const QRect chat = place(CHAT);
  painter.fillRect(chat, QColor(20, 26, 40, 200));
  const QColor colours[] = {"#ffe650", "#78ff78", "#ffffff", "#78dcff"};
  for (int i = 2; i < lines_.size(); ++i) {
    const int baseline = chat.y() + 6 + ascent + (i - 2) * 24;
    draw_outlined(painter, {chat.x() + 8, baseline}, lines_[i], colours[i % 4]);
  }
}

}  // namespace corvane
