#include "screen/regions/region_entries.h"

#include "base/rounding.h"
#include "settings/lenient_values.h"

namespace corvane {

// Pixels are stored as whole numbers.
ConfigMapping entry_for(const RegionArea& area) {
  const auto side = [&](double value) {
    return area.in_fractions ? ConfigValue(value) : ConfigValue(round_half_even(value));
  };
  return {{"left", side(area.left)},
          {"top", side(area.top)},
          {"width", side(area.width)},
          {"height", side(area.height)},
          {"use_ratio", area.in_fractions}};
}

ConfigMapping named_entry(std::string_view name, const RegionArea& area) {
  ConfigMapping entry{{"name", std::string(name)}};
  for (const auto& [key, value] : entry_for(area)) entry.set(key, value);
  return entry;
}

std::string stored_name(const ConfigMapping& entry) {
  const ConfigValue* name = entry.find("name");
  return name ? read_entry(*name) : std::string();
}

}  // namespace corvane
