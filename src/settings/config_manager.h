#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string_view>

#include "settings/config_tree.h"
#include "settings/config_value.h"

namespace corvane {

// The program's settings: one tree of the merged configuration layers, addressed by dotted keys and
// shared by all threads. It knows no setting by name and holds no defaults.
class ConfigManager {
 public:
  // Reads the main file and the layers above it; throws when one is missing, unreadable or no mapping.
  explicit ConfigManager(const std::filesystem::path& main_file);

  // None when a level is missing; a key that is present without a value gives null.
  std::optional<ConfigValue> get(std::string_view key) const;
  ConfigValue get(std::string_view key, ConfigValue fallback) const;
  ConfigMapping get_section(std::string_view key) const;  // empty when it is no mapping

  // For this run only.
  void set(std::string_view key, ConfigValue value);
  // For this run and, in the main file, for the next ones. False: not written, but in force for this run.
  [[nodiscard]] bool store(const SettingUpdates& updates);

 protected:
  ConfigMapping read_files() const;

  std::filesystem::path path_;
  // Held while files are read or written, so that memory and file change in the same order.
  std::mutex files_mutex_;
  // Guards the members below, in memory only: readers never wait for a disk.
  mutable std::mutex mutex_;
  ConfigMapping data_;
};

}  // namespace corvane
