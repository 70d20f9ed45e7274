#pragma once

#include <fmt/format.h>

#include <chrono>
#include <memory>
#include <string>
#include <string_view>

// The program's log: named loggers hand their records to the handlers that the start-up attached.
// Any thread may log; a record is written whole.
namespace corvane::logging {

// Levels are plain numbers, so that settings can name any.
inline constexpr int DEBUG = 10;
inline constexpr int INFO = 20;
inline constexpr int WARNING = 30;
inline constexpr int ERROR = 40;
inline constexpr int CRITICAL = 50;

struct LogRecord {
  std::string logger;
  int level;
  std::string message;
  std::string trace;  // what an error said of itself, on the lines below the message
  std::chrono::system_clock::time_point time = std::chrono::system_clock::now();
};

class Handler {
 public:
  virtual ~Handler() = default;
  virtual void handle(const LogRecord& record) = 0;
};

void attach(std::shared_ptr<Handler> handler);
void detach_all();
void write(const LogRecord& record);  // without any handler, warnings and errors go to standard error

// A logger under a name of its own; most code logs through the free functions below, as "root".
class Logger {
 public:
  explicit constexpr Logger(std::string_view name) : name_(name) {}

  template <typename... Args>
  void log(int level, fmt::format_string<Args...> format, Args&&... args) const {
    write({std::string(name_), level, fmt::format(format, std::forward<Args>(args)...), {}});
  }
  template <typename... Args>
  void debug(fmt::format_string<Args...> format, Args&&... args) const {
    log(DEBUG, format, std::forward<Args>(args)...);
  }
  template <typename... Args>
  void info(fmt::format_string<Args...> format, Args&&... args) const {
    log(INFO, format, std::forward<Args>(args)...);
  }
  template <typename... Args>
  void warning(fmt::format_string<Args...> format, Args&&... args) const {
    log(WARNING, format, std::forward<Args>(args)...);
  }
  template <typename... Args>
  void error(fmt::format_string<Args...> format, Args&&... args) const {
    log(ERROR, format, std::forward<Args>(args)...);
  }
  // Inside a catch block: an error with what the exception in flight says of itself.
  template <typename... Args>
  void exception(fmt::format_string<Args...> format, Args&&... args) const {
    write({std::string(name_), ERROR, fmt::format(format, std::forward<Args>(args)...), current_exception()});
  }

  static std::string current_exception();

 private:
  std::string_view name_;
};

inline constexpr Logger root{"root"};

}  // namespace corvane::logging
