#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <random>
#include <stop_token>
#include <string>

#include "features/spell/cast_sequence.h"
#include "game/game_desktop.h"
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

// Casts a sequence, as often as it is asked to. Each step goes to where the game is by then, through the
// sender of that moment: other features may renew it between two steps.
class CastRun {
 public:
  using CurrentSender = std::function<std::shared_ptr<InputSender>()>;

  CastRun(CastSequence steps, CastTiming timing, const GameDesktop& desktop, CurrentSender current_sender);

  SpellResult cast(const std::stop_token& stop);

 private:
  // What went wrong, or nothing.
  std::string carry_out(CastStep step, const std::stop_token& stop);
  std::string send(CastStep step, InputSender& sender, WindowHandle game, const std::stop_token& stop);
  std::string click_on_self(InputSender& sender, WindowHandle game, const std::stop_token& stop);
  std::chrono::milliseconds next_pause();

  const CastSequence steps_;
  const CastTiming timing_;
  const GameDesktop& desktop_;
  const CurrentSender current_sender_;
  std::mt19937 random_{std::random_device{}()};
};

}  // namespace corvane
