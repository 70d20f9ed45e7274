#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "settings/config_value.h"

// Readers of settings that players may have written by hand.
namespace corvane {

// A whole number: an integer, a real number cut toward zero, a flag as 1 or 0, or a text that holds a
// decimal whole number. One that is too large or too small gives the nearest that there is. NaN, infinity
// and all else can't be read.
std::optional<std::int64_t> read_whole(const ConfigValue& value);
std::optional<int> read_int(const ConfigValue& value);  // none when it doesn't fit, too
// A finite number, also from a text.
std::optional<double> read_real(const ConfigValue& value);
// The same with infinity and NaN.
std::optional<double> read_any_real(const ConfigValue& value);
// A flag: a boolean, a number other than 0, or "1", "true", "yes", "on" and their opposites in any case.
std::optional<bool> read_flag(const ConfigValue& value);
// The same for a switch that is on unless it is turned off: any other text leaves it on, an empty one
// doesn't.
bool read_switch(const ConfigValue& value);
// What some flags of the file always meant: anything but null, false, 0 and an empty text or list is on, the
// text "false" too.
bool read_truth(const ConfigValue& value);
// The text form of any plain value; null gives an empty text.
std::string read_text(const ConfigValue& value);
// A text without the white space around it; `false` and 0 are how some players switch one off.
std::string read_entry(const ConfigValue& value);

}  // namespace corvane
