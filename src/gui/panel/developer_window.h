#pragma once

#include <QWidget>

#include "gui/notebook.h"

namespace corvane {

// "開發者資訊": hidden until it is asked for; closing hides it again.
class DeveloperWindow : public QWidget {
 public:
  explicit DeveloperWindow(QWidget& main_window);

  Notebook& notebook() { return *notebook_; }
  void show_in_front();
  // One of several clicks on the version, the way in that a helper can tell a player at the phone.
  void knock();

 private:
  Notebook* notebook_;
  int knocks_ = 0;
};

}  // namespace corvane
