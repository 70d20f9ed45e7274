#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <stop_token>

#include "screen/reader/display_texts.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/reader_settings.h"
#include "screen/reader/region_reader.h"
#include "screen/reader/region_schedule.h"
#include "screen/reader/region_workers.h"
#include "screen/reader/screen_texts.h"
#include "screen/regions/region_frames.h"

namespace corvane {

// Follows the texts of both regions from picture to picture.
class RegionReadings {
 public:
  // With engines of its own, the battle field is read beside the UI, and `follow` waits for neither.
  // `settings` and `vision` have to outlive this.
  RegionReadings(const ReaderSettings& settings, const Vision& vision, SteadyNow now, RegionReader ui,
                 std::optional<RegionReader> battle);

  // Has the regions read that are worth it. Where that takes its time, `changed` tells of each new text.
  void follow(const Picture& frame, const FrameRegions& regions, const std::function<void()>& changed,
              const std::stop_token& stop);
  // Takes in what the workers have read since; tells whether that was anything.
  bool take_in();
  std::size_t take_line_count();  // how many lines came in since it was asked last

  const ScreenTexts& texts() const { return texts_; }
  std::size_t battle_motions() const { return schedule_.battle_motions(); }
  ReadingTimes times() const;

 private:
  void apply(const RegionResult& result);

  const SteadyNow now_;
  RegionSchedule schedule_;
  ScreenTexts texts_;
  std::size_t lines_ = 0;
  std::optional<RegionReader> reader_;  // either this one reads, or the workers do
  std::optional<RegionWorkers> workers_;
};

}  // namespace corvane
