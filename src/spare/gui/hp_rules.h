#pragma once

#include <optional>
#include <string_view>

#include "base/status.h"

// How the hunt panel judges what it shows.
namespace corvane {

TextColor hunt_state_color(bool running, std::string_view state);

// What to say of the level (in percent) below which HP is healed: a low one comes too late.
struct ThresholdHint {
  std::string_view text;
  TextColor color;
};
ThresholdHint hp_threshold_hint(double percent);

enum class HpLook { Unknown, Safe, Warning, Danger };

// Blinks with each reading while HP is low: danger first, then warning, and so on.
class HpAlarm {
 public:
  // `fraction` of the full bar; none: it can't be read.
  HpLook look(std::optional<double> fraction, double threshold_percent);

 private:
  bool danger_ = false;
};

}  // namespace corvane
