#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <random>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>

#include "features/spell/cast_sequence.h"
#include "game/target_game.h"
#include "input/input_sender.h"
#include "settings/number_settings.h"

namespace corvane {

struct CastTiming {
  std::chrono::milliseconds key_hold{180};
  RealRange pause_sec{0.18, 0.24};  // between two steps, at random
};

enum class SpellEnd { Done, Stopped, Failed };

struct SpellResult {
  SpellEnd end;
  std::string text = {};  // for the player; a stop is told by whoever knows who asked for it
};

// Casts a sequence, as often as it is asked to, in the game window of the first step. Each step goes through
// the sender of its moment: other features may renew it in between.
class CastRun {
 public:
  using CurrentSender = std::function<std::shared_ptr<InputSender>()>;

  CastRun(CastSequence steps, CastTiming timing, const GameDesktop& desktop, CurrentSender current_sender);

  // A cast that has waited long for its turn shouldn't fail for a key that the player holds too long. From
  // now on it waits for such things to end, and `show` tells the player what for.
  void be_patient(std::function<void(std::string_view obstacle)> show) { show_obstacle_ = std::move(show); }

  SpellResult cast(const std::stop_token& stop);

 private:
  struct StepEnd {
    SendResult result = SendResult::Ok;
    std::string failure = {};
  };
  StepEnd carry_out(CastStep step, const std::stop_token& stop);
  SendResult send(CastStep step, InputSender& sender, const std::stop_token& stop) const;
  // False: stopped.
  bool wait_for_player(const std::stop_token& stop) const;
  std::chrono::milliseconds next_pause();

  const CastSequence steps_;
  const CastTiming timing_;
  const GameDesktop& desktop_;
  const CurrentSender current_sender_;
  std::function<void(std::string_view)> show_obstacle_;
  std::optional<TargetGame> game_;
  std::mt19937 random_{std::random_device{}()};
};

}  // namespace corvane
