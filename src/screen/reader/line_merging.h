#pragma once

#include <vector>

#include "screen/ocr_line.h"
#include "screen/regions/region_geometry.h"

// One part of the screen is read several times: by two engines, and in pictures prepared in different ways.
namespace corvane {

// The lines of a picture that was made from a `frame` by scaling, with their boxes in the frame's pixels.
std::vector<OcrLine> lines_on_frame(std::vector<OcrLine> lines, PixelSize read, PixelSize frame);

// Without the lines that reach into `area`.
std::vector<OcrLine> lines_outside(std::vector<OcrLine> lines, const PixelRect& area);

// The readings of one frame as one. Where they differ about a place, or found the same text twice, the better
// score wins. Lines keep the order in which they were first read.
// Subregions are merged each for itself: two bars may well show the same numbers.
std::vector<OcrLine> merge_readings(const std::vector<std::vector<OcrLine>>& readings);

}  // namespace corvane
