#include <QApplication>
#include <QWidget>
#include <cstdlib>

// What any Qt program costs: a window of the given size with nothing in it.
int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QWidget window;
  window.resize(std::atoi(argv[1]), std::atoi(argv[2]));
  window.show();
  return QApplication::exec();
}
