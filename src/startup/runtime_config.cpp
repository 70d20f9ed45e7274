#include "startup/runtime_config.h"

#include "base/paths.h"
#include "log/logger.h"
#include "platform/safe_file.h"

namespace corvane {
namespace {

namespace fs = std::filesystem;

constexpr const char* OLD_CONFIG_FILENAME = "remember_location.yaml";

void copy_content(const fs::path& source, const fs::path& target) {
  fs::create_directories(target.parent_path());
  platform::replace_file(target, platform::read_file(source));
}

}  // namespace

fs::path ensure_runtime_config(const fs::path& base_path, const fs::path& runtime_dir,
                               const std::string& filename) {
  fs::path target = runtime_dir / filename;
  if (is_file(target)) return target;

  const fs::path old = runtime_dir / OLD_CONFIG_FILENAME;
  if (filename != OLD_CONFIG_FILENAME && is_file(old)) {
    try {
      copy_content(old, target);
      logging::root.info("升級遷移：{} → {}", old.string(), target.string());
      return target;
    } catch (...) {
      logging::root.exception("升級遷移設定檔失敗: {} → {}", old.string(), target.string());
    }
  }

  const fs::path packaged = base_path / filename;
  if (is_file(packaged)) {
    try {
      copy_content(packaged, target);
      logging::root.info("已建立設定檔: {}", target.string());
    } catch (...) {
      logging::root.exception("建立設定檔失敗: {}", target.string());
    }
  }
  return target;
}

}  // namespace corvane
