#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "settings/config_value.h"

// What a cast does, step by step, and how players and the settings file write it.
namespace corvane {

enum class CastStep : std::uint8_t {
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12,
  OnSelf,  // a click on the player's own character
};
using CastSequence = std::vector<CastStep>;

CastSequence default_cast_sequence();

// "F5", "f 05", "5" or any of the names for a cast on oneself.
std::optional<CastStep> parse_cast_step(std::string_view text);
// Such as "F2 F5->對自己施法". What is no step is left out, so the result may be empty.
CastSequence parse_cast_sequence(std::string_view text);
// A list of steps, or a text as above.
CastSequence read_cast_sequence(const ConfigValue& value);

std::string cast_step_label(CastStep step);  // for players: "F5", "對自己施法"
std::string cast_step_word(CastStep step);   // for the settings file: "f5", "self_cast"
std::string join_cast_steps(const CastSequence& steps, std::string_view between);

// None for a step that presses no key.
std::optional<int> cast_step_scan_code(CastStep step);

}  // namespace corvane
