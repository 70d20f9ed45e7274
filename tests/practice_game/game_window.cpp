#include "tests/practice_game/game_window.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QTimer>

namespace corvane {
namespace {

// X counts keys from 8; below that lie the set-1 scan codes for all keys without an E0 prefix.
constexpr int X_KEYCODE_OFFSET = 8;
constexpr int SAID_LINES = 12;

bool is_typed(const QString& text) {
  return !text.isEmpty() && text.at(0).unicode() >= 0x20 && text != "\x7f";
}

// On the display server's clock, the steady one: a busy machine may let the game look at it much later.
qint64 sent_at(const QInputEvent& event) {
  return static_cast<qint64>(event.timestamp());
}

}  // namespace

GameWindow::GameWindow(EventLog& log) : log_(log) {
  setFocusPolicy(Qt::StrongFocus);
  setAttribute(Qt::WA_InputMethodEnabled, false);
}

bool GameWindow::event(QEvent* event) {
  // Tab and Backtab are keys of the game, not a way to move the focus.
  if (event->type() == QEvent::KeyPress) {
    keyPressEvent(static_cast<QKeyEvent*>(event));
    return true;
  }
  if (event->type() == QEvent::WindowActivate || event->type() == QEvent::WindowDeactivate) {
    log_.write("focus", {{"active", event->type() == QEvent::WindowActivate}});
  }
  return QWidget::event(event);
}

void GameWindow::showEvent(QShowEvent*) {
  QTimer::singleShot(0, this, [this] { log_.write("ready", {{"window", static_cast<qint64>(winId())}}); });
}

void GameWindow::log_key(const QKeyEvent& event, bool press) {
  log_.write("key", {{"time", sent_at(event)},
                     {"press", press},
                     {"scan", static_cast<int>(event.nativeScanCode()) - X_KEYCODE_OFFSET},
                     {"key", QKeySequence(event.key()).toString()},
                     {"repeat", event.isAutoRepeat()}});
}

void GameWindow::keyPressEvent(QKeyEvent* event) {
  log_key(*event, true);
  last_key_ = QKeySequence(event->key()).toString();
  const bool pastes = (event->key() == Qt::Key_Insert && event->modifiers() & Qt::ShiftModifier) ||
                      (event->key() == Qt::Key_V && event->modifiers() & Qt::ControlModifier);
  if (pastes) {
    paste();
  } else if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
    finish_chat_line();
  } else if (event->key() == Qt::Key_Escape) {
    chat_line_.reset();
  } else if (event->key() == Qt::Key_Backspace && chat_line_) {
    chat_line_->chop(1);
  } else if (is_typed(event->text())) {
    log_.write("char", {{"text", event->text()}});
    enter_text(event->text());
  }
  update();
}

void GameWindow::keyReleaseEvent(QKeyEvent* event) {
  log_key(*event, false);
}

void GameWindow::enter_text(const QString& text) {
  if (chat_line_) *chat_line_ += text;
}

void GameWindow::paste() {
  const QString text = QGuiApplication::clipboard()->text();
  log_.write("paste", {{"text", text}});
  enter_text(text);
}

void GameWindow::finish_chat_line() {
  if (!chat_line_) {
    chat_line_ = QString();
    return;
  }
  if (!chat_line_->isEmpty()) {
    log_.write("chat", {{"text", *chat_line_}});
    said_ = (said_ << *chat_line_).mid(qMax(0, said_.size() + 1 - SAID_LINES));
  }
  chat_line_.reset();
}

void GameWindow::log_button(const QMouseEvent& event, bool press) {
  const qreal scale = devicePixelRatioF();
  const QPointF place = event.position() * scale;
  log_.write("click", {{"time", sent_at(event)},
                       {"press", press},
                       {"button", event.button() == Qt::LeftButton ? "left" : "other"},
                       {"x", qRound(place.x())},
                       {"y", qRound(place.y())}});
}

void GameWindow::mousePressEvent(QMouseEvent* event) {
  log_button(*event, true);
  last_click_ = event->pos();
  update();
}

void GameWindow::mouseReleaseEvent(QMouseEvent* event) {
  log_button(*event, false);
}

void GameWindow::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.fillRect(rect(), QColor("#22301f"));
  painter.setPen(QColor("#2e4029"));
  for (int x = 0; x < width(); x += 64) painter.drawLine(x, 0, x, height());
  for (int y = 0; y < height(); y += 64) painter.drawLine(0, y, width(), y);

  if (last_click_) {
    painter.setPen(QPen(QColor("#f0c060"), 2));
    painter.drawEllipse(*last_click_, 9, 9);
  }

  QFont font = painter.font();
  font.setPointSize(12);
  painter.setFont(font);
  painter.setPen(Qt::white);
  painter.drawText(16, 28, QString("練習場　最後按鍵：%1").arg(last_key_.isEmpty() ? "－" : last_key_));

  const int line_height = painter.fontMetrics().height() + 4;
  int baseline = height() - 16;
  painter.setPen(chat_line_ ? Qt::white : QColor("#8a9a86"));
  painter.drawText(16, baseline, chat_line_ ? "> " + *chat_line_ + "▏" : "按 Enter 開始聊天");
  painter.setPen(QColor("#d8e0d4"));
  for (auto line = said_.crbegin(); line != said_.crend(); ++line) {
    baseline -= line_height;
    painter.drawText(16, baseline, *line);
  }
}

}  // namespace corvane
