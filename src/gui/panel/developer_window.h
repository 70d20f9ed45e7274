#pragma once

#include <QWidget>
#include <functional>

#include "gui/notebook.h"

namespace corvane {

// "開發者資訊": hidden until it is asked for; closing hides it again.
class DeveloperWindow : public QWidget {
 public:
  // `add_pages` is called when the window is opened for the first time: most players never do.
  DeveloperWindow(QWidget& main_window, std::function<void(Notebook&)> add_pages);

  Notebook& notebook() { return *notebook_; }
  void show_in_front();
  // One of several clicks on the version, the way in that a helper can tell a player at the phone.
  void knock();

 private:
  std::function<void(Notebook&)> add_pages_;
  Notebook* notebook_;
  int knocks_ = 0;
};

}  // namespace corvane
