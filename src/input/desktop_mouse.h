#pragma once

#include "input/stroke_device.h"

namespace corvane {

// The desktop's own mouse.
class DesktopMouse final : public Mouse {
 public:
  bool move_to(int x, int y, const Pause& pause) override;
  bool press_left() override;
  bool release_left() override;
  std::optional<platform::WinPoint> left_at(Button button, platform::WinPoint place,
                                            const Pause& pause) override;
};

}  // namespace corvane
