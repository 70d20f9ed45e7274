#include "gui/notebook.h"

#include <QPainter>
#include <QScrollBar>

#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr int LINE_HEIGHT = 48;

}  // namespace

ScrollPage::ScrollPage(QWidget* content) {
  setFrameShape(QFrame::NoFrame);
  setWidgetResizable(true);
  setFocusPolicy(Qt::NoFocus);
  connect(verticalScrollBar(), &QScrollBar::rangeChanged, this,
          [this](int top, int bottom) { setFocusPolicy(top < bottom ? Qt::TabFocus : Qt::NoFocus); });
  setWidget(content);
  // The page's own ground shows through, so that the content has no frame of another shade.
  viewport()->setAutoFillBackground(false);
  content->setAutoFillBackground(false);
}

QSize ScrollPage::sizeHint() const {
  QSize size = widget()->sizeHint();
  if (widget()->hasHeightForWidth()) size.setHeight(widget()->heightForWidth(size.width()));
  return size + QSize(verticalScrollBar()->sizeHint().width(), 0);
}

void ScrollPage::scroll(int lines) {
  verticalScrollBar()->setValue(verticalScrollBar()->value() + lines * LINE_HEIGHT);
}

void ScrollPage::focusInEvent(QFocusEvent* event) {
  QScrollArea::focusInEvent(event);
  viewport()->update();
}

void ScrollPage::focusOutEvent(QFocusEvent* event) {
  QScrollArea::focusOutEvent(event);
  viewport()->update();
}

void ScrollPage::paintEvent(QPaintEvent* event) {
  QScrollArea::paintEvent(event);
  if (!hasFocus()) return;
  QPainter painter(viewport());
  painter.setPen(palette().color(QPalette::Highlight));
  painter.drawRect(viewport()->rect().adjusted(0, 0, -1, -1));
}

void Notebook::add_page(std::string_view title, QWidget* content, bool shown) {
  auto* page = new ScrollPage(content);
  page->setAccessibleName(to_qt(title) + " 內容");
  setTabVisible(addTab(page, to_qt(title)), shown);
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
