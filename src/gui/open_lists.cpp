#include "gui/open_lists.h"

#include <QApplication>
#include <QEvent>
#include <QWidget>

namespace corvane {

OpenLists::OpenLists() {
  qApp->installEventFilter(this);
}

bool OpenLists::eventFilter(QObject* receiver, QEvent* event) {
  const bool shown = event->type() == QEvent::Show;
  if (!shown && event->type() != QEvent::Hide) return false;
  const auto* const widget = qobject_cast<QWidget*>(receiver);
  if (widget && widget->windowType() == Qt::Popup) open_ += shown ? 1 : -1;
  return false;
}

}  // namespace corvane
