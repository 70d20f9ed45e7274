#include <QApplication>
#include <QLabel>
#include <QVBoxLayout>
#include <cstdlib>

// What any Qt program costs that shows Chinese: a window of the given size with one line, in the font that
// Taiwanese desktops have.
int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QApplication::setFont(QFont("Noto Sans CJK TC", 10));
  QWidget window;
  (new QVBoxLayout(&window))->addWidget(new QLabel("瑣事交給我，你輕鬆玩就好"));
  window.resize(std::atoi(argv[1]), std::atoi(argv[2]));
  window.show();
  return QApplication::exec();
}
