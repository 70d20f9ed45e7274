#include "startup/logging_setup.h"

#include <memory>
#include <system_error>

#include "log/log_handlers.h"
#include "settings/lenient_values.h"
#include "settings/log_level.h"

namespace corvane {
namespace {

int read_level(const ConfigMapping& section, std::string_view key) {
  const ConfigValue* level = section.find(key);
  return level ? parse_log_level(*level, logging::INFO) : logging::INFO;
}

}  // namespace

std::optional<std::filesystem::path> setup_logging(const std::filesystem::path& runtime_dir,
                                                   const ConfigMapping& section) {
  const ConfigValue* configured = section.find("debug_file");
  const bool has_file = configured && !configured->is_null();
  auto file = runtime_dir / (has_file ? read_text(*configured) : "logs/tarnwick.log");

  logging::detach_all();
  std::string failure;
  try {
    std::filesystem::create_directories(file.parent_path());
    logging::attach(std::make_shared<logging::FileHandler>(
        file, logging::HandlerOptions{read_level(section, "debug_level")}));
  } catch (const std::system_error& error) {
    failure = error.code().message();
  }
  logging::attach(std::make_shared<logging::ConsoleHandler>(
      logging::HandlerOptions{read_level(section, "console_level")}));

  if (!failure.empty()) {
    logging::root.warning("無法開啟 Log 檔 {}，只輸出到主控台: {}", file.string(), failure);
    return std::nullopt;
  }
  logging::root.info("記憶地點工具 Log 檔位置: {}", file.string());
  return file;
}

}  // namespace corvane
