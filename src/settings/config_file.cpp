#include "settings/config_file.h"

#include <mutex>
#include <stdexcept>

#include "log/logger.h"
#include "platform/safe_file.h"
#include "settings/yaml_reader.h"
#include "settings/yaml_writer.h"

namespace corvane {
namespace {

bool counts_as_empty(const ConfigValue& value) {
  return value.is_null() || value == false || value == 0 || value == 0.0 || value == "" ||
         value == ConfigSequence{};
}

void rewrite(const std::filesystem::path& path, const SettingUpdates& updates) {
  // Whoever changes the file has to see the change before.
  static std::mutex mutex;
  std::lock_guard lock(mutex);
  auto settings = read_config_file(path);
  if (!settings) throw std::invalid_argument("設定檔根節點必須是 mapping/dict");
  apply_updates(*settings, updates);
  platform::replace_file(path, write_yaml(*settings));
}

}  // namespace

std::optional<ConfigMapping> read_config_file(const std::filesystem::path& path) {
  ConfigValue root = read_yaml(platform::read_file(path), path.string());
  if (counts_as_empty(root)) return ConfigMapping{};
  if (auto* settings = root.as<ConfigMapping>()) return std::move(*settings);
  return std::nullopt;
}

bool write_yaml_updates(const std::filesystem::path& path, const SettingUpdates& updates) {
  try {
    rewrite(path, updates);
    return true;
  } catch (...) {
    logging::root.exception("寫入設定檔失敗: {}", path.string());
    return false;
  }
}

}  // namespace corvane
