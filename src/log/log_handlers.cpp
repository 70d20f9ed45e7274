#include "log/log_handlers.h"

#include <fmt/chrono.h>

#include <cerrno>
#include <system_error>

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

std::FILE* open_for_writing(const std::filesystem::path& file, FileHandler::Mode mode) {
  std::FILE* const stream =
      std::fopen(file.string().c_str(), mode == FileHandler::Mode::Append ? "ae" : "we");
  if (!stream) throw std::system_error(errno, std::generic_category(), file.string());
  std::setvbuf(stream, nullptr, _IONBF, 0);
  return stream;
}

bool write_all(std::FILE* stream, std::string_view bytes) {
  return std::fwrite(bytes.data(), 1, bytes.size(), stream) == bytes.size();
}

}  // namespace

std::string format_message_only(const LogRecord& record) {
  return record.trace.empty() ? record.message : record.message + "\n" + record.trace;
}

std::string format_record(const LogRecord& record) {
  using std::chrono::floor, std::chrono::milliseconds, std::chrono::seconds;
  const auto second = floor<seconds>(record.time);
  const std::tm local = fmt::localtime(std::chrono::system_clock::to_time_t(second));
  return fmt::format("{:%Y-%m-%d %H:%M:%S},{:03} [{}] {}: {}", local,
                     floor<milliseconds>(record.time - second).count(), level_name(record.level),
                     record.logger, format_message_only(record));
}

StreamHandler::StreamHandler(std::FILE* stream, HandlerOptions options)
    : stream_(stream), options_(options) {}

void StreamHandler::handle(const LogRecord& record) {
  if (record.level < options_.level) return;
  std::lock_guard lock(mutex_);
  emit(record);
}

void StreamHandler::write_line(const LogRecord& record) {
  const bool failed = !write_all(stream_, options_.formatter(record) + "\n");
  // A full disk says so once, not with every line.
  if (failed && !failing_) {
    const std::string reason = std::generic_category().message(errno);
    write_all(stderr, fmt::format("The log can't be written: {}\n", reason));
  }
  failing_ = failed;
}

ConsoleHandler::ConsoleHandler(HandlerOptions options) : StreamHandler(stderr, options) {}

FileHandler::FileHandler(const std::filesystem::path& file, HandlerOptions options, Mode mode)
    : StreamHandler(open_for_writing(file, mode), options) {}

FileHandler::~FileHandler() {
  std::fclose(stream_);
}

}  // namespace corvane::logging
