#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>

#include "settings/config_manager.h"

namespace corvane {

struct ConfigRegion {
  std::int64_t top;
  std::int64_t left;
  std::int64_t width;
  std::int64_t height;
};

// Settings that take over what changes in their files while the program runs.
class ReloadableConfig : public ConfigManager {
 public:
  explicit ReloadableConfig(const std::filesystem::path& main_file);

  ConfigMapping raw() const;
  ConfigRegion get_region(std::string_view key) const;  // throws when a side is missing or no number

  // Reads all layers again; what was only `set` is gone. False: the old settings stay.
  bool reload();
  // Only when the main file is newer than what was read. A broken file is read once, not at every call.
  bool reload_if_changed();

 private:
  using FileTime = std::optional<std::filesystem::file_time_type>;

  FileTime file_time() const;

  FileTime read_time_;  // guarded like the settings
};

}  // namespace corvane
