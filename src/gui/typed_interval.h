#pragma once

#include <string>
#include <string_view>

namespace corvane {

// Seconds as the player typed them; a text that can't be read is `otherwise`.
double read_typed_interval(std::string_view text, double otherwise);
// For the entry, so that it shows what was taken.
std::string interval_text(double seconds);

}  // namespace corvane
