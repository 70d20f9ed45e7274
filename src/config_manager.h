#pragma once

#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "src/config_value.h"

namespace corvane {

// A dotted key and its new value.
using SettingUpdates = std::vector<std::pair<std::string, ConfigValue>>;

// The program's settings: one tree of the merged configuration layers, addressed by dotted keys and
// shared by all threads. It knows no setting by name and holds no defaults.
class ConfigManager {
 public:
  // Reads the main file and the layers above it; throws when one is missing, unreadable or no mapping.
  explicit ConfigManager(std::filesystem::path main_file);

  // None when a level is missing; a key that is present without a value gives null.
  std::optional<ConfigValue> get(std::string_view key) const;
  ConfigValue get(std::string_view key, ConfigValue fallback) const;
  ConfigMapping get_section(std::string_view key) const;  // empty when it is no mapping

  // For this run only.
  void set(std::string_view key, ConfigValue value);
  // For this run and, in the main file, for the next ones. False: not written, but in force for this run.
  [[nodiscard]] bool store(const SettingUpdates& updates);

 private:
  std::filesystem::path path_;
  mutable std::mutex mutex_;
  ConfigMapping data_;
};

}  // namespace corvane
