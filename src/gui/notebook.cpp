#include "gui/notebook.h"

#include <QScrollBar>

#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr int LINE_HEIGHT = 48;

}  // namespace

ScrollPage::ScrollPage(QWidget* content) {
  setFrameShape(QFrame::NoFrame);
  setWidgetResizable(true);
  setWidget(content);
  // The page's own ground shows through, so that the content has no frame of another shade.
  viewport()->setAutoFillBackground(false);
  content->setAutoFillBackground(false);
}

QSize ScrollPage::sizeHint() const {
  return widget()->sizeHint() + QSize(verticalScrollBar()->sizeHint().width(), 0);
}

void ScrollPage::scroll(int lines) {
  verticalScrollBar()->setValue(verticalScrollBar()->value() + lines * LINE_HEIGHT);
}

void Notebook::add_page(std::string_view title, QWidget* content, bool shown) {
  setTabVisible(addTab(new ScrollPage(content), to_qt(title)), shown);
}

void Notebook::select_page(const QWidget* content) {
  for (int index = 0; index < count(); ++index) {
    if (static_cast<ScrollPage*>(widget(index))->widget() == content) setCurrentIndex(index);
  }
}

ScrollPage* Notebook::current_page() const {
  return static_cast<ScrollPage*>(currentWidget());
}

}  // namespace corvane
