#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "src/config_value.h"
#include "src/win32_types.h"

// The talking scroll's list is longer than its window. Before a location further down can be clicked, the
// list has to be moved by a click on an anchor; a segment says which anchor a range of locations needs.
namespace corvane {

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

}  // namespace corvane
