#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "features/spell/cast_run.h"
#include "features/spell/haste_plan.h"

namespace corvane {

// What a haste run works with. The tests have a clock of their own.
struct HasteTools {
  std::function<SpellResult(const std::stop_token&)> cast;
  std::function<void(std::string)> show_progress;
  std::function<bool(const std::stop_token&, std::chrono::seconds)> wait;  // false: stopped
};

// Casts once right away, whatever comes of it, and then as planned.
SpellResult accumulate_haste(const HastePlan& plan, const HasteTools& tools, const std::stop_token& stop);

}  // namespace corvane
