#include "log/logger.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <limits>
#include <mutex>
#include <utility>
#include <vector>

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

}  // namespace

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
