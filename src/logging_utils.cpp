#include "src/logging_utils.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <limits>
#include <mutex>
#include <utility>
#include <vector>

#include "src/config_value.h"

namespace corvane::logging {
namespace {

struct Handlers {
  std::mutex mutex;
  std::vector<std::shared_ptr<Handler>> attached;
};

// The one thing all threads share for the whole process, its very end included.
Handlers& handlers() {
  static auto* const all = new Handlers;
  return *all;
}

constexpr std::pair<std::string_view, int> LEVEL_NAMES[] = {
    {"NOTSET", 0},     {"DEBUG", DEBUG}, {"INFO", INFO},         {"WARNING", WARNING},
    {"WARN", WARNING}, {"ERROR", ERROR}, {"CRITICAL", CRITICAL}, {"FATAL", CRITICAL},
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

void attach(std::shared_ptr<Handler> handler) {
  std::lock_guard lock(handlers().mutex);
  handlers().attached.push_back(std::move(handler));
}

void detach_all() {
  std::lock_guard lock(handlers().mutex);
  handlers().attached.clear();
}

void write(const LogRecord& record) {
  std::vector<std::shared_ptr<Handler>> attached;
  {
    std::lock_guard lock(handlers().mutex);
    attached = handlers().attached;
  }
  for (const auto& handler : attached) handler->handle(record);
  // Trouble with the settings comes before they say where the log goes.
  if (attached.empty() && record.level >= WARNING) {
    fmt::print(stderr, "{}{}{}\n", record.message, record.trace.empty() ? "" : ": ", record.trace);
  }
}

std::string Logger::current_exception() {
  try {
    if (std::current_exception()) throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown error";
  }
  return {};
}

}  // namespace corvane::logging
