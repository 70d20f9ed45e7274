#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "settings/config_value.h"

// A tree of settings addressed by dotted keys such as `one_click_memory.step_delay_ms`. Each part names
// a key exactly; two dots in a row give an empty part.
namespace corvane {

// Dotted keys and their new values, applied in order.
using SettingUpdates = std::vector<std::pair<std::string, ConfigValue>>;

// Null when a level is missing or no mapping.
const ConfigValue* find_setting(const ConfigMapping& root, std::string_view key);
// Creates missing levels; one that is no mapping is replaced.
void set_setting(ConfigMapping& root, std::string_view key, ConfigValue value);
// White space around a key is ignored, and so is a key of nothing else.
void apply_updates(ConfigMapping& root, const SettingUpdates& updates);
// `base` overlaid by `override`: mappings merge at every depth, all else is replaced whole.
ConfigMapping deep_merge_mapping(ConfigMapping base, const ConfigMapping& override);

}  // namespace corvane
