#include "gui/panel/developer_window.h"

#include <QVBoxLayout>

#include "gui/widgets.h"
#include "gui/window_placement.h"

namespace corvane {

DeveloperWindow::DeveloperWindow(QWidget& main_window)
    : QWidget(&main_window, Qt::Window | Qt::WindowStaysOnTopHint), notebook_(new Notebook) {
  setWindowTitle("開發者資訊");
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(8, 8, 8, 8);
  layout->addWidget(make_label("開發者資訊", TextColor::Warning));
  layout->addWidget(notebook_);
}

void DeveloperWindow::show_in_front() {
  const bool was_shown = internalWinId() != 0;
  if (!was_shown) resize_on_screen(*this, {880, 720});
  showNormal();
  raise();
  activateWindow();
}

void DeveloperWindow::knock() {
  constexpr int ENOUGH = 7;
  if (++knocks_ < ENOUGH) return;
  knocks_ = 0;
  show_in_front();
}

}  // namespace corvane
