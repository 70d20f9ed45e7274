#pragma once

#include <functional>
#include <thread>

namespace corvane {

// Hears PageUp and PageDown wherever they are pressed, as in the game: once for each press, however long.
class PageKeyWatcher {
 public:
  // Called on the watcher's own thread.
  PageKeyWatcher(std::function<void()> page_up, std::function<void()> page_down);

 private:
  std::jthread thread_;
};

}  // namespace corvane
