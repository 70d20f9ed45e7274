#pragma once

#include <QPoint>
#include <QStringList>
#include <QWidget>
#include <optional>

#include "tests/practice_game/event_log.h"

namespace corvane {

// Enter opens the chat line and sends it, Esc closes it, Shift+Insert and Ctrl+V paste into it.
class GameWindow : public QWidget {
 public:
  explicit GameWindow(EventLog& log);

 protected:
  bool event(QEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void keyReleaseEvent(QKeyEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override { mousePressEvent(event); }
  void showEvent(QShowEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

 private:
  void log_key(const QKeyEvent& event, bool press);
  void log_button(const QMouseEvent& event, bool press);
  void enter_text(const QString& text);
  void paste();
  void finish_chat_line();

  EventLog& log_;
  std::optional<QString> chat_line_;  // none while the line is closed
  QStringList said_;
  std::optional<QPoint> last_click_;
  QString last_key_;
};

}  // namespace corvane
