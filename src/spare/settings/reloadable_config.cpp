#include "spare/settings/reloadable_config.h"

#include <array>
#include <stdexcept>

#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr logging::Logger LOG{"tarnwick.src.config_manager"};

}  // namespace

ReloadableConfig::ReloadableConfig(const std::filesystem::path& main_file)
    : ReloadableConfig(main_file, file_time(main_file)) {}

ReloadableConfig::ReloadableConfig(const std::filesystem::path& main_file, FileTime read_time)
    : ConfigManager(main_file), read_time_(read_time) {}

ConfigMapping ReloadableConfig::raw() const {
  std::lock_guard lock(mutex_);
  return data_;
}

ConfigRegion ReloadableConfig::get_region(std::string_view key) const {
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

bool ReloadableConfig::reload() {
  try {
    std::lock_guard files_lock(files_mutex_);
    const auto time = file_time(path_);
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

bool ReloadableConfig::reload_if_changed() {
  const auto time = file_time(path_);
  {
    std::lock_guard lock(mutex_);
    if (!time || (read_time_ && *time <= *read_time_)) return false;
  }
  if (reload()) return true;
  std::lock_guard lock(mutex_);
  read_time_ = time;
  return false;
}

ReloadableConfig::FileTime ReloadableConfig::file_time(const std::filesystem::path& file) {
  std::error_code error;
  const auto time = std::filesystem::last_write_time(file, error);
  return error ? std::nullopt : std::optional(time);
}

}  // namespace corvane
