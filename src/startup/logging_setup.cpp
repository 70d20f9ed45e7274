#include "startup/logging_setup.h"

#include <algorithm>
#include <csignal>
#include <limits>
#include <memory>
#include <system_error>

#include "log/log_handlers.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::pair<std::string_view, int> LEVEL_NAMES[] = {
    {"NOTSET", 0},
    {"DEBUG", logging::DEBUG},
    {"INFO", logging::INFO},
    {"WARNING", logging::WARNING},
    {"WARN", logging::WARNING},
    {"ERROR", logging::ERROR},
    {"CRITICAL", logging::CRITICAL},
    {"FATAL", logging::CRITICAL},
};

int read_level(const ConfigMapping& section, std::string_view key) {
  const ConfigValue* level = section.find(key);
  return level ? parse_log_level(*level, logging::INFO) : logging::INFO;
}

}  // namespace

int parse_log_level(const ConfigValue& level, int fallback) {
  if (const auto* number = level.as<std::int64_t>()) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(*number, Limits::min(), Limits::max()));
  }
  const auto* text = level.as<std::string>();
  if (!text) return fallback;
  const auto same_letter = [](char name, char given) {
    return name == (given >= 'a' && given <= 'z' ? given - 'a' + 'A' : given);
  };
  for (const auto& [name, number] : LEVEL_NAMES) {
    if (std::equal(name.begin(), name.end(), text->begin(), text->end(), same_letter)) return number;
  }
  return fallback;
}

std::optional<std::filesystem::path> setup_logging(const std::filesystem::path& runtime_dir,
                                                   const ConfigMapping& section) {
  // A console that was closed must not end the program with the next line.
  std::signal(SIGPIPE, SIG_IGN);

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
