#pragma once

#include <functional>
#include <utility>

#include "features/worker.h"
#include "readiness/notice.h"

namespace corvane {

// What the features need of the window as such.
class AppWindow {
 public:
  virtual ~AppWindow() = default;

  // From any thread: runs the call later, once, on the window's thread, in the order of the posts.
  virtual void post(std::function<void()> call) = 0;

  // Boxes over the window, from any thread. The caller waits for the player; a worker waits alone, the
  // window stays usable. When the window closes meanwhile, a question counts as declined and a notice
  // answers false.
  virtual bool notify(const Notice& notice) = 0;
  virtual bool confirm(const Question& question) = 0;
};

// For a worker's reports.
inline PostToUi poster(AppWindow& window) {
  return [&window](std::function<void()> call) { window.post(std::move(call)); };
}

}  // namespace corvane
