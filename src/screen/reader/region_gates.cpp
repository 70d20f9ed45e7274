#include "screen/reader/region_gates.h"

namespace corvane {
namespace {

constexpr std::size_t LONG_BACKLOG = 2;
constexpr std::chrono::milliseconds SLOW_READING{800};

}  // namespace

HoldBack hold_back_soon(const RegionPolicy& policy, const LastReading& last,
                        std::chrono::steady_clock::time_point now) {
  return last.scheduled_at && now - *last.scheduled_at < policy.min_interval ? HoldBack::TooSoon
                                                                             : HoldBack::None;
}

HoldBack hold_back_ui(const RegionPolicy& policy, const LastReading& last, double change,
                      std::size_t waiting_jobs, std::chrono::steady_clock::time_point now) {
  const bool stale = !last.scheduled_at || now - *last.scheduled_at >= policy.refresh_max_age;
  if (change < policy.change_threshold && !stale) return HoldBack::Unchanged;
  return waiting_jobs > 0 ? HoldBack::StillBusy : HoldBack::None;
}

HoldBack hold_back_battle(const BattleSigns& signs, const LastReading& last) {
  if (!signs.moves && !signs.undecided) return HoldBack::Motionless;
  const bool slow = signs.backlog >= LONG_BACKLOG && last.took >= SLOW_READING;
  return signs.spare_slow_engine && slow ? HoldBack::SlowEngine : HoldBack::None;
}

}  // namespace corvane
