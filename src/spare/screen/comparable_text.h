#pragma once

#include <string>
#include <string_view>

namespace corvane {

// The letters and digits of a text, Chinese ones among them, in lower case: readings of the same text differ
// most in blanks and punctuation.
std::string comparable_text(std::string_view text);

}  // namespace corvane
