#include "screen/reader/region_workers.h"

#include <algorithm>
#include <optional>

#include "log/logger.h"

namespace corvane {
namespace {

constexpr std::size_t FEWEST_RESULTS = 16;

}  // namespace

RegionResult read_region(RegionReader& reader, const RegionJob& job, const SteadyNow& now,
                         const std::stop_token& stop) {
  const auto start = now();
  std::vector<OcrLine> lines = reader.read(job, stop);
  return {job.place, job.scheduled_at, job.sequence, now() - start, std::move(lines)};
}

RegionWorkers::RegionWorkers(RegionReader ui, RegionReader battle, std::size_t ui_jobs, SteadyNow now)
    : now_(std::move(now)),
      results_(std::max(FEWEST_RESULTS, 2 * ui_jobs), WhenFull::DropOldest),
      ui_(std::move(ui), ui_jobs, WhenFull::RefuseNew),
      battle_(std::move(battle), 1, WhenFull::DropOldest),
      ui_thread_([this](const std::stop_token& stop) { work(ui_, stop); }),
      battle_thread_([this](const std::stop_token& stop) { work(battle_, stop); }) {}

RegionWorkers::~RegionWorkers() {
  // Both at once, so that their ends don't add up.
  ui_thread_.request_stop();
  battle_thread_.request_stop();
}

void RegionWorkers::work(Lane& lane, const std::stop_token& stop) {
  while (const std::optional<RegionJob> job = lane.jobs.take(stop)) {
    try {
      results_.put(read_region(lane.reader, *job, now_, stop));
    } catch (...) {
      logging::root.exception("讀取畫面資訊：區域 OCR worker 執行失敗");
    }
  }
}

void RegionWorkers::hand_out(RegionJob job) {
  Lane& own = lane(job.place.region);
  job.sequence = ++own.last_sequence;
  own.jobs.put(std::move(job));
}

std::vector<RegionResult> RegionWorkers::take_results() {
  return results_.take_all();
}

std::size_t RegionWorkers::waiting_jobs(Region region) const {
  return (region == Region::Ui ? ui_ : battle_).jobs.size();
}

std::size_t RegionWorkers::backlog() const {
  return results_.size() + ui_.jobs.size() + battle_.jobs.size();
}

}  // namespace corvane
