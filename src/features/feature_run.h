#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "features/app_window.h"
#include "features/feature_guard.h"
#include "features/run_stop.h"
#include "features/status_card.h"
#include "features/worker.h"
#include "game/chat_line.h"
#include "game/game_desktop.h"
#include "readiness/input_readiness.h"
#include "settings/config_manager.h"

namespace corvane {

// What a feature gets from the program. All of it outlives the features.
struct FeatureServices {
  ConfigManager& settings;
  InputReadiness& readiness;
  FeatureGuard& guard;
  AppWindow& window;
  GameDesktop game;
  ChatSendSettings chat;
};

// The one way in which features start, run, are stopped and report. On the window's thread, but for the
// work itself.
class FeatureRun {
 public:
  struct Kind {
    Feature feature;
    std::string thread_name;
    Status failure;  // what the card says when the work throws; its colour also tells that no input gets out
    bool ends_by_escape = true;
    bool sends_input = true;  // otherwise it starts without a sender, ready or not
  };
  // Registers the feature: from now on others mind it, and its idle card tells whether input is ready.
  FeatureRun(const FeatureServices& services, Kind kind, StatusCard& card);

  // Whether a run may start now: nothing stands in its way and, when it sends input, that can reach the game
  // and there is a sender. Otherwise the card says why not.
  bool may_start();

  // Works on the feature's own thread with the sender of the start; `readiness.sender()` is the current one
  // at any later moment. The answer is the run's last word on its card.
  using Work = std::function<Status(const RunStop& stop, const std::shared_ptr<InputSender>& sender)>;
  // Starts when it may, and then shows `status` on the running card; without a text it leaves the card as it
  // is. False: nothing has started, and the card says why.
  bool start(Status status, Work work);

  // Asks a run under way to end; after its end nothing changes, so that its result stays on the card.
  void stop(Status status = muted("停止中"));
  // The same for another feature that takes over: `next` follows on the run's end, whose last word is left
  // out. A later `stop` calls `next` off.
  void stop(Status status, std::function<void()> next);
  bool gives_way() const { return next_ != nullptr; }

  // Says why nothing starts, with the card as idle or running as the feature is.
  void refuse(Status reason);

  bool running() const { return worker_.running(); }
  Worker& worker() { return worker_; }

 private:
  std::optional<std::shared_ptr<InputSender>> admit();  // none: it may not start
  void end(const Status& last_word);

  InputReadiness& readiness_;
  FeatureGuard& guard_;
  const Kind kind_;
  StatusCard& card_;
  Status status_before_next_;
  std::function<void()> next_;
  Worker worker_;  // last: its thread uses all of the above
};

// Whether the player presses Esc now; the current sender knows which one is its own.
std::function<bool()> escape_watch(const InputReadiness& readiness);

// Why nothing can be sent when there is no sender.
std::string missing_sender_status(const InputReadiness& readiness);

}  // namespace corvane
