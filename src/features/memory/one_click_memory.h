#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "features/feature_guard.h"
#include "features/memory/memory_cards.h"
#include "features/memory/one_click_run.h"
#include "features/memory/one_click_timing.h"
#include "features/memory/scroll_anchors.h"
#include "features/worker.h"
#include "game/game_desktop.h"
#include "readiness/input_runtime.h"
#include "readiness/notice.h"
#include "settings/config_manager.h"

namespace corvane {

// One-click memory: the locations of the chosen talking scroll, and the runs over them.
class OneClickMemory {
 public:
  using Confirm = std::function<bool(const Question&)>;

  // Everything passed by reference has to outlive this.
  OneClickMemory(ConfigManager& settings, InputRuntime& runtime, FeatureGuard& guard, GameDesktop desktop,
                 ChatSendSettings chat, OneClickTiming timing, OneClickCard& card,
                 RememberCard& remember_card, Confirm confirm, PostToUi post);

  // For the program's start: fills the card with the profile that was in use last.
  void show_active_profile();

  void on_ui_load_one_click_points(std::string_view profile_label);
  // The card shows a running run already; a refusal takes that back.
  void on_ui_start_one_click_memory(const OneClickStart& start);
  void on_ui_stop_one_click_memory();

  // The time between two steps, also of a run under way. False: it holds until the program ends only.
  bool on_ui_change_interval(const ConfigValue& interval_ms);
  OneClickTiming timing() const;

  Worker& worker() { return worker_; }

 private:
  // Shows the profile, or the default one when there is no such label. Answers with how its loading went.
  std::string show_profile(std::string_view label);
  // The sender for a run that may start now; none when it may not, which the card then says.
  std::shared_ptr<InputSender> admit();
  // Whether the talking scroll lies where the run presses for it. The card says why not.
  bool confirm_scroll_hotkey(const std::string& warning);
  ScrollAnchorProfile scroll_profile() const;
  // For the player, when `chosen` has locations that only a scrolled list shows and no anchor scrolls to;
  // empty otherwise.
  std::string missing_anchors(const ScrollAnchorProfile& scroll,
                              std::span<const OneClickMemoryTask> chosen) const;

  ConfigManager& settings_;
  InputRuntime& runtime_;
  FeatureGuard& guard_;
  const GameDesktop desktop_;
  const ChatSendSettings chat_;
  OneClickCard& card_;
  RememberCard& remember_card_;
  const Confirm confirm_;

  std::string profile_label_;
  std::vector<OneClickMemoryTask> tasks_;

  mutable std::mutex timing_mutex_;
  OneClickTiming timing_;

  Worker worker_;  // last: its thread uses all of the above
};

}  // namespace corvane
