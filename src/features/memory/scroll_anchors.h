#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "features/memory/location_tasks.h"
#include "settings/config_value.h"

// The talking scroll's list is longer than its window. Before a location further down can be clicked, the
// list has to be moved by a click on an anchor; a segment says which anchor a range of locations needs.
namespace corvane {

// A point to click before each task that a segment assigns to it.
struct ScrollAnchor {
  int id;
  int x;
  int y;
  bool relative_to_window;
  bool operator==(const ScrollAnchor&) const = default;
};

// The tasks from `start_index` to `end_index`, both included, use the anchor.
struct ScrollSegment {
  int start_index;
  int end_index;
  int anchor_id;
  bool operator==(const ScrollSegment&) const = default;
};

struct ScrollAnchorProfile {
  std::map<int, ScrollAnchor> anchors;  // by id
  std::vector<ScrollSegment> segments;  // ascending
  bool usable() const { return !anchors.empty() && !segments.empty(); }
};

// What the player configured for a profile; entries that can't be read are left out. Throws when
// "anchors" or "segments" is a number.
ScrollAnchorProfile load_scroll_anchor_profile(const ConfigMapping& profiles, std::string_view profile_label);

// What the program knows by itself; empty for most profiles.
ScrollAnchorProfile build_default_scroll_anchor_profile(std::string_view profile_label,
                                                        std::span<const OneClickMemoryTask> tasks);

// What is wrong with the segments, in the player's words; none when a run may use them.
std::optional<std::string> validate_scroll_anchor_segments(const ScrollAnchorProfile& profile,
                                                           int tasks_count);

std::optional<ScrollAnchor> resolve_anchor_for_task(const ScrollAnchorProfile& profile, int task_index);

// The number of the first location that shows only in a scrolled list, and that no anchor scrolls to: a
// click there hits another one. `tasks` is the whole list.
std::optional<int> first_index_without_anchor(const ScrollAnchorProfile& profile,
                                              std::span<const OneClickMemoryTask> tasks);

}  // namespace corvane
