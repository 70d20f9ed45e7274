#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "screen/regions/screen_region.h"

// What the readers' workers are given to do.
namespace corvane {

enum class Region { Ui, Battle };

// A place on the screen whose text is followed over time: a region as a whole, or one subregion of the UI.
struct ReadingPlace {
  Region region = Region::Ui;
  std::string subregion;  // empty: the whole region
  auto operator<=>(const ReadingPlace&) const = default;
};

struct RegionJob {
  ReadingPlace place;
  std::vector<ScreenRegion> targets;  // read one by one; each line is tagged with its target's name in the UI
  std::chrono::steady_clock::time_point scheduled_at;
  std::int64_t sequence = 0;  // counts the jobs of a region; set when the job is handed out
};

// A job for each target, or one for all of them.
std::vector<RegionJob> make_ui_jobs(std::vector<ScreenRegion> targets, bool one_for_each,
                                    std::chrono::steady_clock::time_point now);
RegionJob make_battle_job(ScreenRegion battle, std::chrono::steady_clock::time_point now);

// The log and the status line name how the UI is scheduled. The settings may ask for other ways by name;
// all of them mean this one.
inline constexpr std::string_view UI_SCHEDULE_MODE = "per_target";

}  // namespace corvane
