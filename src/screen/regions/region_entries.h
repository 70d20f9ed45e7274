#pragma once

#include <string>
#include <string_view>

#include "screen/regions/region_geometry.h"
#include "settings/config_value.h"

// How the settings write down one region.
namespace corvane {

ConfigMapping entry_for(const RegionArea& area);
ConfigMapping named_entry(std::string_view name, const RegionArea& area);
std::string stored_name(const ConfigMapping& entry);  // empty when it has none

}  // namespace corvane
