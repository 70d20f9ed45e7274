#pragma once

#include <QDialog>
#include <functional>
#include <stop_token>

namespace corvane {

// From a worker's thread: `open` makes a window on the panel's thread, and the worker waits until it is
// closed. False when a stop came first. Throws std::runtime_error when the window can't be opened.
bool wait_for_window(QWidget& panel, const std::stop_token& stop, std::function<QDialog*()> open);

}  // namespace corvane
