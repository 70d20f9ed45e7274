#pragma once

#include <QApplication>

namespace corvane {

// The connection to the desktop: the first thing that a window or a message box needs. Build it on the
// main thread; it throws when there is no desktop.
class GuiApplication {
 public:
  GuiApplication();

 private:
  // Declared before the application, which ends the process when it finds no desktop.
  struct DesktopCheck {
    DesktopCheck();
  } check_;
  int argument_count_ = 1;  // the command line changes nothing
  char name_[8] = "Corvane";
  char* arguments_[2] = {name_, nullptr};
  QApplication application_;
};

}  // namespace corvane
