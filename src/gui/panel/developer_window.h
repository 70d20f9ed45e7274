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

 private:
  Notebook* notebook_;
};

}  // namespace corvane
