#include "settings/config_tree.h"

#include "base/text_utils.h"

namespace corvane {

const ConfigValue* find_setting(const ConfigMapping& root, std::string_view key) {
  const ConfigMapping* level = &root;
  const ConfigValue* value = nullptr;
  for (const std::string& part : split(key, '.')) {
    value = level ? level->find(part) : nullptr;
    if (!value) return nullptr;
    level = value->as<ConfigMapping>();
  }
  return value;
}

void set_setting(ConfigMapping& root, std::string_view key, ConfigValue value) {
  std::vector<std::string> levels = split(key, '.');
  std::string last = std::move(levels.back());
  levels.pop_back();
  ConfigMapping* level = &root;
  for (std::string& part : levels) {
    ConfigValue* next = level->find(part);
    if (!next || !next->as<ConfigMapping>()) next = &level->set(std::move(part), ConfigMapping{});
    level = next->as<ConfigMapping>();
  }
  level->set(std::move(last), std::move(value));
}

void apply_updates(ConfigMapping& root, const SettingUpdates& updates) {
  for (const auto& [dotted, value] : updates) {
    const std::string key = trim(dotted);
    if (!key.empty()) set_setting(root, key, value);
  }
}

ConfigMapping deep_merge_mapping(ConfigMapping base, const ConfigMapping& override) {
  for (const auto& [key, value] : override) {
    ConfigValue& below = base[key];
    auto* section = below.as<ConfigMapping>();
    if (const auto* more = value.as<ConfigMapping>(); section && more) {
      *section = deep_merge_mapping(std::move(*section), *more);
    } else {
      below = value;
    }
  }
  return base;
}

}  // namespace corvane
