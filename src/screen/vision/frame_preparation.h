#pragma once

#include <vector>

#include "screen/vision.h"

// Makes frames fit for the text engine.
namespace corvane {

Picture shrink(const Picture& frame, int max_side);
Picture to_grey(const Picture& frame);
Picture enlarge(const Picture& frame, double factor, int max_side);
std::vector<Picture> make_variants(const Picture& frame, const VariantOptions& options);

}  // namespace corvane
