#include "settings/log_level.h"

#include <algorithm>
#include <limits>
#include <string>
#include <string_view>
#include <utility>

#include "log/logger.h"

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

}  // namespace corvane
