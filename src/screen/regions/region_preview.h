#pragma once

#include <optional>
#include <string>
#include <vector>

#include "screen/regions/region_frames.h"
#include "screen/text_engine.h"
#include "screen/vision.h"

// Shows the player which of the marked regions hold text that can be read.
namespace corvane {

struct PreviewRegions {
  PixelRect ui;
  PixelRect battle;
  bool operator==(const PreviewRegions&) const = default;
};
// The regions of a frame; the top quarter and the whole of it where the settings give none.
PreviewRegions preview_regions(PixelSize frame, const FrameRegions& regions);

// The first three texts of a region in one line; empty when there are none or the engine fails.
std::string read_preview(const ScreenRegion& region, const Vision& vision, TextEngine& engine,
                         double min_score, std::stop_token stop = {});

// The picture with those regions tinted in which text was found.
Picture tint_regions(const Picture& frame, const std::optional<PixelRect>& battle,
                     const std::vector<PixelRect>& ui);

}  // namespace corvane
