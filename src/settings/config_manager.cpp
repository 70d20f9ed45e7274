#include "settings/config_manager.h"

#include <array>
#include <stdexcept>

#include "base/paths.h"
#include "log/logger.h"
#include "settings/config_file.h"
#include "settings/config_layers.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr logging::Logger LOG{"tarnwick.src.config_manager"};

}  // namespace

ConfigManager::ConfigManager(const std::filesystem::path& main_file) {
  if (!is_file(main_file)) {
    throw std::runtime_error("設定檔不存在: " + main_file.string());
  }
  path_ = std::filesystem::absolute(main_file).lexically_normal();
  read_time_ = file_time();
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

ConfigRegion ConfigManager::get_region(std::string_view key) const {
  const ConfigMapping section = get_section(key);
  std::array<std::int64_t, 4> sides{};
  std::size_t count = 0;
  for (const char* name : {"top", "left", "width", "height"}) {
    const ConfigValue* side = section.find(name);
    if (!side) {
      throw std::invalid_argument(
          fmt::format("區域設定 '{}' 缺少必要欄位: ('top', 'left', 'width', 'height')", key));
    }
    const auto pixels = read_whole(*side);
    if (!pixels) throw std::invalid_argument(fmt::format("{}.{}: not a whole number", key, name));
    sides[count++] = *pixels;
  }
  return {sides[0], sides[1], sides[2], sides[3]};
}

ConfigMapping ConfigManager::raw() const {
  std::lock_guard lock(mutex_);
  return data_;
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

bool ConfigManager::reload() {
  try {
    std::lock_guard files_lock(files_mutex_);
    const auto time = file_time();
    ConfigMapping data = read_files();
    std::lock_guard lock(mutex_);
    data_ = std::move(data);
    read_time_ = time;
    return true;
  } catch (...) {
    LOG.exception("重讀設定檔失敗，沿用舊設定: {}", path_.string());
    return false;
  }
}

bool ConfigManager::reload_if_changed() {
  const auto time = file_time();
  {
    std::lock_guard lock(mutex_);
    if (!time || (read_time_ && *time <= *read_time_)) return false;
  }
  if (reload()) return true;
  std::lock_guard lock(mutex_);
  read_time_ = time;
  return false;
}

ConfigMapping ConfigManager::read_files() const {
  auto main_data = read_config_file(path_);
  if (!main_data) throw std::invalid_argument("設定檔根節點必須是 mapping/dict");
  return build_effective_config_data(std::move(*main_data), path_);
}

std::optional<ConfigManager::FileTime> ConfigManager::file_time() const {
  std::error_code error;
  const auto time = std::filesystem::last_write_time(path_, error);
  return error ? std::nullopt : std::optional(time);
}

}  // namespace corvane
