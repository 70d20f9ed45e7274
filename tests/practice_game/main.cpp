#include <QApplication>
#include <QCommandLineParser>

#include "tests/practice_game/event_log.h"
#include "tests/practice_game/game_window.h"
#include "tests/practice_game/hud.h"

// A stand-in for the game: a window that answers keys, clicks and chat lines as a player would expect,
// and writes down each of them as one JSON line.
int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QCommandLineParser options;
  options.addHelpOption();
  options.addOptions({
      {"title", "The window's title.", "text", "Lineage Classic"},
      {"size", "Width and height of the client area in pixels.", "WxH", "1280x960"},
      {"place", "Where the client area's top left corner goes.", "X,Y", "100,80"},
      {"hud", "The file with the texts of bars and a chat box; without it, there are none.", "file"},
      {"log", "The file for the JSON lines; standard output when not given.", "file"},
  });
  options.process(application);

  const QStringList size = options.value("size").split('x');
  const QStringList place = options.value("place").split(',');
  if (size.size() != 2 || place.size() != 2) options.showHelp(2);

  corvane::EventLog log(options.value("log"));
  corvane::GameWindow window(log);
  window.setWindowTitle(options.value("title"));
  const qreal scale = window.devicePixelRatioF();
  // The geometry, unlike a move, leaves the frame out.
  window.setGeometry(qRound(place[0].toInt() / scale), qRound(place[1].toInt() / scale),
                     qRound(size[0].toInt() / scale), qRound(size[1].toInt() / scale));
  if (options.isSet("hud")) new corvane::Hud(options.value("hud"), &window);
  window.show();
  return QApplication::exec();
}
