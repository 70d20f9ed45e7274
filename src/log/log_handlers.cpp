#include "log/log_handlers.h"

#include <fcntl.h>
#include <fmt/chrono.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <system_error>
#include <utility>

namespace corvane::logging {
namespace {

std::string level_name(int level) {
  switch (level) {
    case DEBUG:
      return "DEBUG";
    case INFO:
      return "INFO";
    case WARNING:
      return "WARNING";
    case ERROR:
      return "ERROR";
    case CRITICAL:
      return "CRITICAL";
    default:
      return fmt::format("Level {}", level);
  }
}

int open_for_writing(const std::filesystem::path& file, FileHandler::Mode mode) {
  const int start = mode == FileHandler::Mode::Append ? O_APPEND : O_TRUNC;
  const int descriptor = open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | start, 0666);
  if (descriptor < 0) throw std::system_error(errno, std::generic_category(), file.string());
  return descriptor;
}

bool write_all(int descriptor, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = ::write(descriptor, bytes.data(), bytes.size());
    if (written >= 0) {
      bytes.remove_prefix(static_cast<std::size_t>(written));
    } else if (errno != EINTR) {
      return false;
    }
  }
  return true;
}

}  // namespace

std::string format_message_only(const LogRecord& record) {
  return record.trace.empty() ? record.message : record.message + "\n" + record.trace;
}

std::string format_record(const LogRecord& record) {
  using std::chrono::floor, std::chrono::milliseconds, std::chrono::seconds;
  const auto second = floor<seconds>(record.time);
  const std::time_t time = std::chrono::system_clock::to_time_t(second);
  std::tm local{};
  localtime_r(&time, &local);
  return fmt::format("{:%Y-%m-%d %H:%M:%S},{:03} [{}] {}: {}", local,
                     floor<milliseconds>(record.time - second).count(), level_name(record.level),
                     record.logger, format_message_only(record));
}

StreamHandler::StreamHandler(int descriptor, HandlerOptions options)
    : descriptor_(descriptor), options_(std::move(options)) {}

void StreamHandler::handle(const LogRecord& record) {
  if (record.level < options_.level) return;
  const auto keeps = [&](const auto& filter) { return filter->filter(record); };
  if (!std::all_of(options_.filters.begin(), options_.filters.end(), keeps)) return;
  std::lock_guard lock(mutex_);
  emit(record);
}

void StreamHandler::write_line(const LogRecord& record) {
  const bool failed = !write_all(descriptor_, options_.formatter(record) + "\n");
  // A full disk says so once, not with every line.
  if (failed && !failing_) {
    const std::string reason = std::generic_category().message(errno);
    write_all(STDERR_FILENO, fmt::format("The log can't be written: {}\n", reason));
  }
  failing_ = failed;
}

ConsoleHandler::ConsoleHandler(HandlerOptions options) : StreamHandler(STDERR_FILENO, std::move(options)) {}

FileHandler::FileHandler(const std::filesystem::path& file, HandlerOptions options, Mode mode)
    : StreamHandler(open_for_writing(file, mode), std::move(options)) {}

FileHandler::~FileHandler() {
  close(descriptor_);
}

}  // namespace corvane::logging
