#include "features/spell/haste_plan.h"

#include <algorithm>

namespace corvane {
namespace {

using std::chrono::seconds;

constexpr std::size_t MOST_CASTS = 256;
constexpr std::int64_t MOST = 1'000'000;  // of anything: all sums stay far within 64 bits

std::int64_t at_least_one(std::int64_t value) {
  return std::clamp<std::int64_t>(value, 1, MOST);
}
seconds at_least_one(seconds time) {
  return seconds(at_least_one(time.count()));
}

}  // namespace

HastePlan plan_haste(HasteRules rules) {
  const seconds target = at_least_one(rules.target);
  const std::int64_t cost = at_least_one(rules.mana_per_cast);
  const std::int64_t per_tick = at_least_one(rules.mana_per_tick);
  std::int64_t mana = std::clamp<std::int64_t>(rules.mana_at_start, 0, MOST);

  HastePlan plan;
  while (plan.haste_at_end < target && plan.waits.size() < MOST_CASTS) {
    const std::int64_t missing = std::max<std::int64_t>(0, cost - mana);
    const std::int64_t ticks = (missing + per_tick - 1) / per_tick;
    const seconds wait = ticks * at_least_one(rules.tick);
    mana += ticks * per_tick - cost;  // what the last tick gave too much is there for the next cast
    plan.waits.push_back(wait);
    plan.total_wait += wait;
    plan.haste_at_end = std::max(seconds(0), plan.haste_at_end - wait) + at_least_one(rules.haste_per_cast);
  }
  plan.reaches_target = plan.haste_at_end >= target;
  return plan;
}

std::optional<std::int64_t> haste_mana_bonus(std::string_view profile_name) {
  if (profile_name == "累積加速(2h)-村莊") return 0;
  if (profile_name == "累積加速(2h)-旅館") return 2;
  return std::nullopt;
}

std::int64_t mana_per_tick(std::int64_t wisdom) {
  if (wisdom >= 17) return 3;
  return wisdom >= 15 ? 2 : 1;
}

}  // namespace corvane
