#pragma once

#include <memory>

#include "platform/window_records.h"

namespace corvane::platform {

class XConnection;

// While it lives, the player's mouse can't take the pointer away from a place once it is there. Only for a
// moment: to the player, the mouse seems stuck.
class PointerPen {
 public:
  explicit PointerPen(WinPoint place);
  ~PointerPen();  // opens the pen
  PointerPen(const PointerPen&) = delete;
  PointerPen& operator=(const PointerPen&) = delete;

 private:
  std::shared_ptr<XConnection> x_;  // the desktop opens the pen when this ends in any other way
};

}  // namespace corvane::platform
