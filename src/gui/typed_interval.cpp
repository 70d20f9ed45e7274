#include "gui/typed_interval.h"

#include <fmt/format.h>

#include "settings/lenient_values.h"

namespace corvane {

double read_typed_interval(std::string_view text, double otherwise) {
  return read_any_real(std::string(text)).value_or(otherwise);
}

std::string interval_text(double seconds) {
  return fmt::format("{:g}", seconds);
}

}  // namespace corvane
