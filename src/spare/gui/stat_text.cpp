#include "spare/gui/stat_text.h"

#include <fmt/format.h>

namespace corvane {

std::string format_stat_display(std::optional<double> fraction, const StatDetail& detail) {
  if (!fraction) return "---";
  // Rounds halves to the even neighbour.
  const std::string percent = fmt::format("{:.0f}%", *fraction * 100);
  if (!detail.current || !detail.maximum) return percent;
  return fmt::format("{}/{}，{}", *detail.current, *detail.maximum, percent);
}

}  // namespace corvane
