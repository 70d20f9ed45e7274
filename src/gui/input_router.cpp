#include "gui/input_router.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QWheelEvent>
#include <QWindow>
#include <utility>

#include "gui/guard.h"

namespace corvane {
namespace {

constexpr int DEVELOPER_KEY = Qt::Key_D;
constexpr Qt::KeyboardModifiers DEVELOPER_MODIFIERS =
    Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;

bool is_focused_combobox(const QWidget* widget) {
  return dynamic_cast<const QComboBox*>(widget) && widget->hasFocus();
}

}  // namespace

InputRouter::InputRouter(Keys keys) : keys_(std::move(keys)) {
  qApp->installEventFilter(this);
}

void InputRouter::add_window(QWidget& window, Notebook& notebook) {
  windows_.push_back({&window, &notebook});
}

bool InputRouter::eventFilter(QObject* receiver, QEvent* event) {
  // Each wheel turn and key press reaches the window itself once, before it is handed to a control.
  if (!receiver->isWindowType()) return false;
  if (event->type() == QEvent::Wheel) return route_wheel(receiver, static_cast<QWheelEvent&>(*event));
  if (event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease) {
    return route_key(receiver, static_cast<QKeyEvent&>(*event));
  }
  return false;
}

bool InputRouter::route_wheel(QObject* receiver, const QWheelEvent& event) {
  for (const auto& [window, notebook] : windows_) {
    if (window->windowHandle() != receiver) continue;
    // A combobox that the page has moved under a resting pointer must not take over the turning wheel.
    const QPointF pointer = event.globalPosition();
    if (pointer != last_scroll_pointer_ && is_focused_combobox(window->childAt(event.position().toPoint()))) {
      return false;
    }
    last_scroll_pointer_ = pointer;
    const int notches = wheel_.add(event.angleDelta().y());
    if (ScrollPage* page = notebook->current_page()) page->scroll(-notches);
    return true;
  }
  return false;
}

bool InputRouter::route_key(QObject* receiver, QKeyEvent& event) {
  const bool pressed = repeats_.is_new_press(event);
  if (event.type() == QEvent::KeyRelease) return false;
  const bool tab = event.key() == Qt::Key_Tab || event.key() == Qt::Key_Backtab;
  if (tab && event.modifiers().testFlag(Qt::ControlModifier)) {
    // A combobox would take it for a letter to search for.
    for (const auto& [window, notebook] : windows_) {
      if (window->windowHandle() == receiver) return QCoreApplication::sendEvent(notebook, &event);
    }
  }
  const std::function<void()>* action = nullptr;
  if (event.key() == Qt::Key_PageUp) {
    action = &keys_.page_up;
  } else if (event.key() == Qt::Key_PageDown) {
    action = &keys_.page_down;
  } else if (event.key() == DEVELOPER_KEY && event.modifiers() == DEVELOPER_MODIFIERS) {
    action = &keys_.show_developer_window;
  }
  if (action == nullptr) return false;
  if (pressed) run_guarded("執行快速鍵失敗", *action);
  return true;
}

}  // namespace corvane
