#include "gui/developer_window.h"

#include <QVBoxLayout>

namespace corvane {

DeveloperWindow::DeveloperWindow(QWidget& main_window)
    : QWidget(&main_window, Qt::Window | Qt::WindowStaysOnTopHint), notebook_(new Notebook) {
  setWindowTitle("開發者資訊");
  resize(880, 720);
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(8, 0, 8, 8);
  layout->addWidget(notebook_);
}

void DeveloperWindow::show_in_front() {
  showNormal();
  raise();
  activateWindow();
}

}  // namespace corvane
