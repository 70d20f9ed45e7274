#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// Haste adds up: each cast in time lengthens it. How often to cast, and how long to wait for the mana in
// between, is plain arithmetic.
namespace corvane {

struct HasteRules {
  std::chrono::seconds target{7200};
  std::chrono::seconds haste_per_cast{1200};
  std::int64_t mana_per_cast = 20;
  std::int64_t mana_per_tick = 1;
  std::chrono::seconds tick{16};
  std::int64_t mana_at_start = 0;
};

struct HastePlan {
  std::vector<std::chrono::seconds> waits;  // one before each cast
  std::chrono::seconds total_wait{0};
  std::chrono::seconds haste_at_end{0};
  bool reaches_target = false;
};

// Numbers out of all bounds count as the nearest sensible ones. A target that the waits eat up again is
// given up after a while.
HastePlan plan_haste(HasteRules rules);

// What the profile adds to the mana of each tick when it is one of the two that accumulate haste: at the inn,
// mana comes back faster than in the village.
std::optional<std::int64_t> haste_mana_bonus(std::string_view profile_name);

// What a character of this wisdom regains at each tick, without any bonus.
std::int64_t mana_per_tick(std::int64_t wisdom);

}  // namespace corvane
