#pragma once

#include <stop_token>
#include <string>
#include <vector>

#include "screen/picture.h"
#include "screen/regions/overlay.h"

namespace corvane {

// Windows over the panel in which the player works on a picture of the game. Each call comes from a worker's
// thread, which waits until the player is done or a stop is requested; the panel takes no other input
// meanwhile.
class RegionWindows {
 public:
  virtual ~RegionWindows() = default;

  // A rectangle in the picture's pixels for each title, one after the other; one without an area was left
  // out. Empty when the program ended before the last.
  virtual std::vector<PixelRect> mark(Picture picture, std::vector<std::string> titles,
                                      const std::stop_token& stop) = 0;
  // Empty when the player gives none.
  virtual std::string ask_region_name(const std::stop_token& stop) = 0;
  virtual void show_picture(Picture picture, Overlay overlay, const std::stop_token& stop) = 0;
};

}  // namespace corvane
