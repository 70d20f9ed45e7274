#include "settings/config_manager.h"

#include <stdexcept>

#include "base/paths.h"
#include "settings/config_file.h"
#include "settings/config_layers.h"

namespace corvane {

ConfigManager::ConfigManager(const std::filesystem::path& main_file) {
  if (!is_file(main_file)) {
    throw std::runtime_error("設定檔不存在: " + main_file.string());
  }
  path_ = std::filesystem::absolute(main_file).lexically_normal();
  data_ = read_files();
}

std::optional<ConfigValue> ConfigManager::get(std::string_view key) const {
  std::lock_guard lock(mutex_);
  const ConfigValue* value = find_setting(data_, key);
  return value ? std::optional(*value) : std::nullopt;
}

ConfigValue ConfigManager::get(std::string_view key, ConfigValue fallback) const {
  auto value = get(key);
  return value ? std::move(*value) : std::move(fallback);
}

ConfigMapping ConfigManager::get_section(std::string_view key) const {
  auto value = get(key);
  auto* section = value ? value->as<ConfigMapping>() : nullptr;
  return section ? std::move(*section) : ConfigMapping{};
}

void ConfigManager::set(std::string_view key, ConfigValue value) {
  if (key.empty()) throw std::invalid_argument("設定 key 不可為空字串");
  std::lock_guard lock(mutex_);
  set_setting(data_, key, std::move(value));
}

bool ConfigManager::store(const SettingUpdates& updates) {
  std::lock_guard files_lock(files_mutex_);
  {
    std::lock_guard lock(mutex_);
    apply_updates(data_, updates);
  }
  return write_yaml_updates(path_, updates);
}

ConfigMapping ConfigManager::read_files() const {
  auto main_data = read_config_file(path_);
  if (!main_data) throw std::invalid_argument("設定檔根節點必須是 mapping/dict");
  return build_effective_config_data(std::move(*main_data), path_);
}

}  // namespace corvane
