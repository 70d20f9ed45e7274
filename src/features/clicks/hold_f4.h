#pragma once

#include "features/clicks/hold_f4_card.h"
#include "features/clicks/switched_run.h"
#include "game/target_game.h"

namespace corvane {

// Presses F4, the game's key for picking up items, again and again while the game is in front.
class HoldF4 {
 public:
  HoldF4(const FeatureServices& services, HoldF4Card& card);

  Worker& worker() { return switch_.run().worker(); }

 private:
  void start();

  void tap_until(const RunStop& stop, const TargetGame& game);
  // False when the key was refused.
  bool tap(const RunStop& stop, const TargetGame& game, std::chrono::milliseconds hold);

  InputReadiness& readiness_;
  const GameDesktop game_;
  SwitchedRun switch_;
};

}  // namespace corvane
