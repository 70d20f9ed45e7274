#pragma once

#include "game/window_search.h"
#include "input/input_sender.h"
#include "settings/config_manager.h"

// Clicks on fixed points of the game's screen, which are noted for a window of one size.
namespace corvane {

struct FixedPoint {
  int x;
  int y;
  bool relative_to_window;  // otherwise on the screen, yet scaled like the others
};

// Where the point lies on the screen now. A window of unknown size doesn't scale.
WinPoint locate_fixed_point(const FixedPoint& point, int base_width, int base_height,
                            const WindowRecord& window);

ClickTiming read_fixed_point_click_timing(const ConfigManager& settings);

}  // namespace corvane
