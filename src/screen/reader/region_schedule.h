#pragma once

#include <cstddef>
#include <vector>

#include "screen/picture.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/reader_settings.h"
#include "screen/reader/region_jobs.h"
#include "screen/reader/screen_texts.h"
#include "screen/regions/region_frames.h"
#include "screen/vision.h"

namespace corvane {

struct WaitingJobs {
  std::size_t ui = 0;
  std::size_t all = 0;  // with the results that wait to be shown
};

// Decides, picture by picture, which regions are worth a reading.
class RegionSchedule {
 public:
  RegionSchedule(const ReaderSettings& settings, const Vision& vision, SteadyNow now);

  std::vector<RegionJob> plan(const Picture& frame, const FrameRegions& regions, const WaitingJobs& waiting,
                              ScreenTexts& texts);
  // How many places have moved on the battle field since it was read; 0 when nobody looked.
  std::size_t battle_motions() const { return battle_motions_; }

 private:
  void plan_ui(const Picture& frame, const ScreenRegion& ui, const WaitingJobs& waiting, ScreenTexts& texts,
               std::vector<RegionJob>& jobs);
  void plan_battle(const ScreenRegion& battle, const WaitingJobs& waiting, const ScreenTexts& texts,
                   std::vector<RegionJob>& jobs);

  const ReaderSettings& settings_;
  const Vision& vision_;
  const SteadyNow now_;
  // What was read last. A picture whose reading was put off doesn't count: its change would be lost.
  Picture ui_probe_;
  Picture battle_grey_;
  std::size_t battle_motions_ = 0;
  std::size_t readings_of_still_battle_ = 0;
};

}  // namespace corvane
