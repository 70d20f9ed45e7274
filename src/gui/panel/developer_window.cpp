#include "gui/panel/developer_window.h"

#include <QVBoxLayout>
#include <utility>

#include "gui/widgets.h"
#include "gui/window_placement.h"

namespace corvane {

DeveloperWindow::DeveloperWindow(QWidget& main_window, std::function<void(Notebook&)> add_pages)
    // Only a dialog stays above the window that it belongs to and is minimised with it.
    : QWidget(&main_window, Qt::Dialog | Qt::WindowMinMaxButtonsHint | Qt::WindowCloseButtonHint |
                                Qt::WindowStaysOnTopHint),
      add_pages_(std::move(add_pages)),
      notebook_(new Notebook) {
  setWindowTitle("開發者資訊");
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(8, 8, 8, 8);
  layout->addWidget(make_label("開發者資訊", TextColor::Warning));
  layout->addWidget(notebook_);
}

void DeveloperWindow::show_in_front() {
  if (add_pages_) {
    std::exchange(add_pages_, nullptr)(*notebook_);
    resize_on_screen(*this, {880, 720});
  }
  setWindowState(windowState() & ~Qt::WindowMinimized);
  show();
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
