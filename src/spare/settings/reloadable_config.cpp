#include "spare/settings/reloadable_config.h"

#include <stdexcept>

#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr logging::Logger LOG{"tarnwick.src.config_manager"};

}  // namespace

// Again, since only `reload` notes the file's time.
ReloadableConfig::ReloadableConfig(const std::filesystem::path& main_file) : ConfigManager(main_file) {
  reload();
}

ConfigMapping ReloadableConfig::raw() const {
  std::lock_guard lock(mutex_);
  return data_;
}

ConfigRegion ReloadableConfig::get_region(std::string_view key) const {
  const ConfigMapping section = get_section(key);
  const auto side = [&](const char* name) {
    const ConfigValue* value = section.find(name);
    if (!value) {
      throw std::invalid_argument(
          fmt::format("區域設定 '{}' 缺少必要欄位: ('top', 'left', 'width', 'height')", key));
    }
    const auto pixels = read_whole(*value);
    if (!pixels) throw std::invalid_argument(fmt::format("{}.{}: not a whole number", key, name));
    return *pixels;
  };
  return {side("top"), side("left"), side("width"), side("height")};
}

bool ReloadableConfig::reload() {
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

bool ReloadableConfig::reload_if_changed() {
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

ReloadableConfig::FileTime ReloadableConfig::file_time() const {
  std::error_code error;
  const auto time = std::filesystem::last_write_time(path_, error);
  return error ? std::nullopt : std::optional(time);
}

}  // namespace corvane
