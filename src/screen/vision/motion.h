#pragma once

#include "screen/vision.h"

// Tells whether a region has changed since it was last read.
namespace corvane {

Picture change_probe(const Picture& frame);
double change_score(const Picture& current, const Picture& previous);
Motion detect_motion(const Picture& previous, const Picture& frame, const MotionOptions& options);

}  // namespace corvane
