#include "screen/reader/region_schedule.h"

#include <limits>
#include <utility>

#include "screen/reader/region_gates.h"

namespace corvane {
namespace {

bool same_size(const Picture& one, const Picture& other) {
  return one.width() == other.width() && one.height() == other.height();
}

}  // namespace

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

  Picture probe = vision_.change_probe(ui.frame);
  const double change = vision_.change_score(probe, ui_probe_);
  const HoldBack held = hold_back_ui(settings_.ui, last, change, waiting.ui, now);
  if (held == HoldBack::Unchanged) texts.reuse_ui();
  if (held != HoldBack::None) return;
  ui_probe_ = std::move(probe);
  jobs = make_ui_jobs(find_ui_targets(frame, ui, settings_.layout), settings_.split_ui, now);
}

void RegionSchedule::plan_battle(const ScreenRegion& battle, const WaitingJobs& waiting,
                                 const ScreenTexts& texts, std::vector<RegionJob>& jobs) {
  const auto now = now_();
  const LastReading last = texts.last_reading(Region::Battle);
  if (hold_back_soon(settings_.battle, last, now) != HoldBack::None) return;

  BattleSigns signs{.spare_slow_engine = settings_.spare_slow_engine, .backlog = waiting.all};
  Motion motion;
  if (settings_.battle_needs_motion) {
    MotionOptions any_size = settings_.motion;
    any_size.max_area = std::numeric_limits<double>::max();  // a new scene has new texts
    motion = vision_.detect_motion(battle_grey_, battle.frame, any_size);
    battle_motions_ = motion.moved.size();
    signs.moves = battle_motions_ > 0;
    // The same picture votes until it wins, which takes no more readings than the vote remembers.
    if (signs.moves) readings_of_still_battle_ = 0;
    signs.undecided = !texts.battle_decided() && readings_of_still_battle_ < settings_.vote_readings;
    // Nothing to compare with yet, or not in this size.
    if (!same_size(battle_grey_, motion.grey)) battle_grey_ = motion.grey;
  }
  if (hold_back_battle(signs, last) != HoldBack::None) return;
  if (!signs.moves) ++readings_of_still_battle_;
  battle_grey_ = std::move(motion.grey);
  jobs.push_back(make_battle_job(battle, now));
}

}  // namespace corvane
