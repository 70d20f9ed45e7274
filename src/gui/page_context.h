#pragma once

#include <functional>

#include "features/gui_port.h"

namespace corvane {

// What every page gets from its window.
struct PageContext {
  const GuiActions& actions;           // read at each use: the program binds them after the window is built
  std::function<void()> focus_window;  // takes the keyboard focus out of an entry, within our own windows
};

}  // namespace corvane
