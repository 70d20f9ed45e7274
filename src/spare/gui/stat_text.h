#pragma once

#include <optional>
#include <string>

namespace corvane {

// The numbers behind a stat such as HP, as far as they are known.
struct StatDetail {
  std::optional<int> current;
  std::optional<int> maximum;
};

// "17/20，85%", or "85%" while a number is missing, or "---" without a fraction. The percent is the
// fraction's own, whatever the numbers say.
std::string format_stat_display(std::optional<double> fraction, const StatDetail& detail = {});

}  // namespace corvane
