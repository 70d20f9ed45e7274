#pragma once

#include <cmath>
#include <cstdint>

namespace corvane {

// To the nearest whole number, halves to the even one.
inline std::int64_t round_half_even(double value) {
  return std::llrint(value);
}

}  // namespace corvane
