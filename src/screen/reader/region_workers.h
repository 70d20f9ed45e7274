#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <stop_token>
#include <thread>
#include <utility>
#include <vector>

#include "screen/reader/bounded_queue.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/region_jobs.h"
#include "screen/reader/region_reader.h"

namespace corvane {

struct RegionResult {
  ReadingPlace place;
  std::chrono::steady_clock::time_point scheduled_at;
  std::int64_t sequence = 0;
  std::chrono::duration<double, std::milli> took{0};
  std::vector<OcrLine> lines;  // empty when nothing could be read
};

// Does the job on the caller's thread.
RegionResult read_region(RegionReader& reader, const RegionJob& job, const SteadyNow& now,
                         const std::stop_token& stop);

// Reads both regions side by side, each on a thread of its own. Its callers never wait for an engine, but
// its end does: until the running recognitions have noticed the stop.
class RegionWorkers {
 public:
  // `ui_jobs`: how many the UI may come in.
  RegionWorkers(RegionReader ui, RegionReader battle, std::size_t ui_jobs, SteadyNow now);
  ~RegionWorkers();
  RegionWorkers(const RegionWorkers&) = delete;
  RegionWorkers& operator=(const RegionWorkers&) = delete;

  // A new job of the battle field replaces the one that still waits; one of the UI is dropped when its queue
  // is full.
  void hand_out(RegionJob job);
  std::vector<RegionResult> take_results();

  std::size_t waiting_jobs(Region region) const;
  std::size_t backlog() const;  // jobs and results that wait

 private:
  struct Lane {
    Lane(RegionReader own_reader, std::size_t capacity, WhenFull when_full)
        : reader(std::move(own_reader)), jobs(capacity, when_full) {}
    RegionReader reader;
    BoundedQueue<RegionJob> jobs;
    std::int64_t last_sequence = 0;
  };
  void work(Lane& lane, const std::stop_token& stop);
  Lane& lane(Region region) { return region == Region::Ui ? ui_ : battle_; }

  const SteadyNow now_;
  BoundedQueue<RegionResult> results_;
  Lane ui_;
  Lane battle_;
  std::jthread ui_thread_;
  std::jthread battle_thread_;
};

}  // namespace corvane
