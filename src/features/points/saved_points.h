#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "settings/config_value.h"

// Places that the player clicks by name: how they are named, stored and written into a list for others.
namespace corvane {

// In the screen's own pixels, whatever the game's size.
struct ClickPoint {
  int x = 0;
  int y = 0;
  bool relative_to_window = true;  // to the game's picture; otherwise on the screen
  // The corner itself stands for "no point yet".
  bool is_set() const { return x != 0 || y != 0; }
  bool operator==(const ClickPoint&) const = default;
};

struct SavedPoint {
  std::string name;  // not empty, and unique in its list
  ClickPoint place;
  bool operator==(const SavedPoint&) const = default;
};

// Of entries with the same name, the first counts. One without a name or with an unreadable number is left
// out and logged.
std::vector<SavedPoint> read_saved_points(const ConfigValue& setting);
ConfigValue to_setting(const std::vector<SavedPoint>& points);

// One more than the highest name that is a number, such as "008".
std::string next_point_name(const std::vector<SavedPoint>& points);

// The content of "text_click_points.txt".
std::string exported_points(const std::vector<SavedPoint>& points);

}  // namespace corvane
