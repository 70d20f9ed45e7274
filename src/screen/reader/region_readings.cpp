#include "screen/reader/region_readings.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "screen/regions/region_names.h"

namespace corvane {

RegionReadings::RegionReadings(const ReaderSettings& settings, const Vision& vision, SteadyNow now,
                               RegionReader ui, std::optional<RegionReader> battle)
    : now_(std::move(now)), schedule_(settings, vision, now_), texts_(settings) {
  if (battle) {
    // None of the subregions may starve because the others fill the queue.
    const std::size_t ui_jobs =
        settings.split_ui ? std::max(UI_SUBREGION_NAMES.size(), settings.layout.subregions.size()) : 1;
    workers_.emplace(std::move(ui), std::move(*battle), ui_jobs, now_);
  } else {
    reader_.emplace(std::move(ui));
  }
}

void RegionReadings::follow(const Picture& frame, const FrameRegions& regions,
                            const std::function<void()>& changed, const std::stop_token& stop) {
  const WaitingJobs waiting =
      workers_ ? WaitingJobs{workers_->waiting_jobs(Region::Ui), workers_->backlog()} : WaitingJobs{};
  for (RegionJob& job : schedule_.plan(frame, regions, waiting, texts_)) {
    if (workers_) {
      workers_->hand_out(std::move(job));
      continue;
    }
    if (stop.stop_requested()) break;
    apply(read_region(*reader_, job, now_, stop));
    changed();
  }
  texts_.forget_unread_bars(now_());
}

bool RegionReadings::take_in() {
  if (!workers_) return false;
  const std::vector<RegionResult> results = workers_->take_results();
  for (const RegionResult& result : results) apply(result);
  return !results.empty();
}

void RegionReadings::apply(const RegionResult& result) {
  if (texts_.apply(result)) lines_ += result.lines.size();
}

std::size_t RegionReadings::take_line_count() {
  return std::exchange(lines_, 0);
}

ReadingTimes RegionReadings::times() const {
  return {0, texts_.last_reading(Region::Ui).took.count(), texts_.last_reading(Region::Battle).took.count(),
          workers_ ? workers_->backlog() : 0};
}

}  // namespace corvane
