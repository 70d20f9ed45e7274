#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "screen/reader/calibration.h"
#include "screen/regions/overlay.h"

namespace corvane {

// Shows the regions and their `calibration_lines` over the game's picture.
Overlay calibration_overlay(const std::vector<NamedRect>& regions, const std::vector<std::string>& lines,
                            std::string_view read_text);

}  // namespace corvane
