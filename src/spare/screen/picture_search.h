#pragma once

#include <optional>

#include "screen/picture.h"

namespace corvane {

// Where `wanted` lies in the frame, none when it isn't there. A picture of one colour is nowhere.
std::optional<PixelRect> find_picture(const Picture& frame, const Picture& wanted, bool grey);

}  // namespace corvane
