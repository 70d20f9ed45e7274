#include "features/memory/profiles.h"

#include <array>

#include "base/text_utils.h"
#include "features/memory/profile_points.h"

namespace corvane {

std::span<const OneClickProfileDefinition> profile_definitions() {
  static const std::array<OneClickProfileDefinition, 5> DEFINITIONS{
      {{"通用"}, {"妖精"}, {"王族"}, {"騎士"}, {"法師"}}};
  return DEFINITIONS;
}

const OneClickProfileDefinition* get_profile_definition(std::string_view label) {
  const std::string wanted = trim(label);
  for (const auto& definition : profile_definitions()) {
    if (definition.label == wanted) return &definition;
  }
  return nullptr;
}

std::span<const EmbeddedPoint> get_profile_points(std::string_view label) {
  const std::string wanted = trim(label);
  if (wanted == "通用") return EMBEDDED_COMMON_POINTS;
  if (wanted == "妖精") return EMBEDDED_ELF_POINTS;
  if (wanted == "王族") return EMBEDDED_ROYAL_POINTS;
  if (wanted == "騎士") return EMBEDDED_KNIGHT_POINTS;
  if (wanted == "法師") return EMBEDDED_MAGE_POINTS;
  return {};
}

}  // namespace corvane
