#pragma once

#include <chrono>
#include <cstddef>
#include <optional>

#include "screen/reader/reader_settings.h"

// Which regions aren't worth a reading now. Each answer is why, and `None` to go ahead.
namespace corvane {

enum class HoldBack {
  None,
  TooSoon,     // it was read just now
  Unchanged,   // it shows what it showed, and was read not long ago
  StillBusy,   // an earlier picture of it still waits for the engine
  Motionless,  // nothing has moved on the battle field
  SlowEngine,  // the engine can't keep up; the UI comes first
};

struct LastReading {
  std::optional<std::chrono::steady_clock::time_point> scheduled_at;  // none: never read
  std::chrono::duration<double, std::milli> took{0};
};

// Asked first: what the others need costs a look at the pixels.
HoldBack hold_back_soon(const RegionPolicy& policy, const LastReading& last,
                        std::chrono::steady_clock::time_point now);

// `change`: how far the UI differs from the picture that was read last.
HoldBack hold_back_ui(const RegionPolicy& policy, const LastReading& last, double change,
                      std::size_t waiting_jobs, std::chrono::steady_clock::time_point now);

struct BattleSigns {
  bool moves = true;  // since it was read last
  bool spare_slow_engine = false;
  std::size_t backlog = 0;  // jobs and results of both regions
  bool undecided = false;   // the vote may still come to another text
};
HoldBack hold_back_battle(const BattleSigns& signs, const LastReading& last);

}  // namespace corvane
