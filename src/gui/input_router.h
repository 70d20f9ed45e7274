#pragma once

#include <QObject>
#include <QPointF>
#include <functional>
#include <vector>

#include "gui/key_repeats.h"
#include "gui/notebook.h"
#include "gui/wheel_notches.h"

namespace corvane {

// Wheel and keys that act on a window as a whole, before any of its controls sees them.
//
// The wheel scrolls the current page of the notebook under the pointer, so that it can't change a tab,
// a slider, a number or a choice by accident. The combobox with the focus, lists that are open and windows
// without a notebook keep their own wheel.
class InputRouter : public QObject {
 public:
  struct Keys {
    std::function<void()> page_up;
    std::function<void()> page_down;
    std::function<void()> show_developer_window;  // by a shortcut that no label names
  };

  explicit InputRouter(Keys keys);
  void add_window(QWidget& window, Notebook& notebook);

  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  struct ScrolledWindow {
    QWidget* window;
    Notebook* notebook;
  };

  bool route_wheel(QObject* receiver, const class QWheelEvent& event);
  bool route_key(QObject* receiver, QKeyEvent& event);

  Keys keys_;
  std::vector<ScrolledWindow> windows_;
  QPointF last_scroll_pointer_{-1, -1};
  KeyRepeats repeats_;
  WheelNotches wheel_;
};

}  // namespace corvane
