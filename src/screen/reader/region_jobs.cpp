#include "screen/reader/region_jobs.h"

#include <utility>

namespace corvane {

std::vector<RegionJob> make_ui_jobs(std::vector<ScreenRegion> targets, bool one_for_each,
                                    std::chrono::steady_clock::time_point now) {
  std::vector<RegionJob> jobs;
  if (!one_for_each) {
    jobs.push_back({{Region::Ui, {}}, std::move(targets), now});
    return jobs;
  }
  for (ScreenRegion& target : targets) {
    ReadingPlace place{Region::Ui, target.name};
    jobs.push_back({std::move(place), {std::move(target)}, now});
  }
  return jobs;
}

RegionJob make_battle_job(ScreenRegion battle, std::chrono::steady_clock::time_point now) {
  return {{Region::Battle, {}}, {std::move(battle)}, now};
}

}  // namespace corvane
