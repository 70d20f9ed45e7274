#pragma once

#include "input/stroke_device.h"

namespace corvane {

// The desktop's own mouse. Drivers fall back on it, or move the cursor by it.
class DesktopMouse : public Mouse {
 public:
  bool move_to(int x, int y, const Pause& pause) override;
  bool press_left() override;
  bool release_left() override;
};

}  // namespace corvane
