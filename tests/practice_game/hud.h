#pragma once

#include <QStringList>
#include <QWidget>

namespace corvane {

// What a reader of the game's screen finds on it: two bars and a box of chat lines, each in a place that is
// a fraction of the window. The texts stand in a file, a line each: health, magic, then the chat. They
// change as soon as the file does.
class Hud : public QWidget {
 public:
  Hud(QString file, QWidget* game);

 protected:
  void paintEvent(QPaintEvent* event) override;
  bool eventFilter(QObject* game, QEvent* event) override;

 private:
  void read_file();

  const QString file_;
  QStringList lines_;
};

}  // namespace corvane
