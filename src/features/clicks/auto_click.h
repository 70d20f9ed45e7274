#pragma once

#include "features/clicks/auto_click_card.h"
#include "features/clicks/click_timing.h"
#include "features/clicks/switched_run.h"
#include "game/target_game.h"

namespace corvane {

// Clicks where the player's pointer is, as long as that is in the game and the game is in front.
class AutoClick {
 public:
  AutoClick(const FeatureServices& services, AutoClickCard& card);

  Worker& worker() { return switch_.run().worker(); }

 private:
  void start(double interval_sec);

  Status click_until(const RunStop& stop, const TargetGame& game, RealRange pause_sec);
  enum class ClickEnd {
    Clicked,
    GameIsBehind,
    PointerIsElsewhere,
    PlayerMovesWindows,
    NoPointer,
    NoSender,
    Refused
  };
  ClickEnd click_once(const RunStop& stop, const TargetGame& game);
  Status failure(ClickEnd end) const;

  ConfigManager& settings_;
  InputReadiness& readiness_;
  const GameDesktop game_;
  AutoClickCard& card_;
  const AutoClickTiming timing_;
  SwitchedRun switch_;
};

}  // namespace corvane
