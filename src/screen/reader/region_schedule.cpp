#include "screen/reader/region_schedule.h"

#include <utility>

#include "screen/reader/region_gates.h"

namespace corvane {

RegionSchedule::RegionSchedule(const ReaderSettings& settings, const Vision& vision, SteadyNow now)
    : settings_(settings), vision_(vision), now_(std::move(now)) {}

std::vector<RegionJob> RegionSchedule::plan(const Picture& frame, const FrameRegions& regions,
                                            const WaitingJobs& waiting, ScreenTexts& texts) {
  std::vector<RegionJob> jobs;
  battle_motions_ = 0;
  if (regions.ui) plan_ui(frame, *regions.ui, waiting, texts, jobs);
  if (regions.battle) plan_battle(*regions.battle, waiting, texts, jobs);
  return jobs;
}

void RegionSchedule::plan_ui(const Picture& frame, const ScreenRegion& ui, const WaitingJobs& waiting,
                             ScreenTexts& texts, std::vector<RegionJob>& jobs) {
  const auto now = now_();
  const LastReading last = texts.last_reading(Region::Ui);
  if (hold_back_soon(settings_.ui, last, now) != HoldBack::None) return;

  // Compared with the picture before this one, whether that was read or not.
  const Picture previous = std::exchange(ui_probe_, vision_.change_probe(ui.frame));
  const double change = vision_.change_score(ui_probe_, previous);
  const HoldBack held = hold_back_ui(settings_.ui, last, change, waiting.ui, now);
  if (held == HoldBack::Unchanged) texts.reuse_ui();
  if (held != HoldBack::None) return;
  jobs = make_ui_jobs(find_ui_targets(frame, ui, settings_.layout), settings_.split_ui, now);
}

void RegionSchedule::plan_battle(const ScreenRegion& battle, const WaitingJobs& waiting,
                                 const ScreenTexts& texts, std::vector<RegionJob>& jobs) {
  const auto now = now_();
  const LastReading last = texts.last_reading(Region::Battle);
  if (hold_back_soon(settings_.battle, last, now) != HoldBack::None) return;

  BattleSigns signs{true, settings_.spare_slow_engine, waiting.all};
  if (settings_.battle_needs_motion) {
    Motion motion = vision_.detect_motion(battle_grey_, battle.frame, settings_.motion);
    battle_grey_ = std::move(motion.grey);
    battle_motions_ = motion.moved.size();
    signs.moves = battle_motions_ > 0;
  }
  if (hold_back_battle(signs, last) == HoldBack::None) jobs.push_back(make_battle_job(battle, now));
}

}  // namespace corvane
