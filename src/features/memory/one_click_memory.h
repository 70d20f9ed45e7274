#pragma once

#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "features/feature_run.h"
#include "features/memory/location_tasks.h"
#include "features/memory/one_click_card.h"
#include "features/memory/one_click_timing.h"
#include "features/memory/scroll_anchors.h"

namespace corvane {

// One-click memory: the locations of the chosen talking scroll, and the runs over them.
class OneClickMemory {
 public:
  // Shows the profile that was in use last.
  OneClickMemory(const FeatureServices& services, OneClickCard& card, OneClickSpeedCard& speed_card);

  void load_points(std::string_view profile_label);
  void start(const OneClickStart& start);
  void stop();

  // The time between two steps, also of a run under way. False: it holds until the program ends only.
  bool set_interval(const ConfigValue& interval_ms);
  OneClickTiming timing() const;

  Worker& worker() { return run_.worker(); }

 private:
  // Shows the profile, or the default one when there is no such label. Answers with how its loading went.
  Status show_profile(std::string_view label);
  // Whether the talking scroll lies where the run presses for it. The card says why not.
  bool confirm_scroll_hotkey(const std::string& warning);
  ScrollAnchorProfile scroll_profile() const;
  // For the player, when `chosen` has locations that only a scrolled list shows and no anchor scrolls to;
  // empty otherwise.
  std::string missing_anchors(const ScrollAnchorProfile& scroll,
                              std::span<const OneClickMemoryTask> chosen) const;

  ConfigManager& settings_;
  AppWindow& window_;
  const GameDesktop game_;
  const ChatSendSettings chat_;
  OneClickCard& card_;

  std::string profile_label_;
  std::vector<OneClickMemoryTask> tasks_;

  mutable std::mutex timing_mutex_;
  OneClickTiming timing_;

  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
