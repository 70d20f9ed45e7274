#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "log/log_handlers.h"

// Keeps a condensed log short enough to be read whole.
namespace corvane::logging {

using Seconds = std::chrono::duration<double>;
using TimePoint = std::chrono::system_clock::time_point;
using Clock = std::function<TimePoint()>;
using Predicate = std::function<bool(const LogRecord&)>;

class Filter {
 public:
  virtual ~Filter() = default;
  virtual bool filter(const LogRecord& record) = 0;  // false drops the record
};

// The message as an event: its numbers become fixed tokens, so that messages that differ in numbers only
// fall together. Function keys ("F5") and repeats ("x2") stay, since they tell events apart.
std::string normalize_message(std::string_view text);

// Drops a record when one with the same key passed less than an interval ago.
class RateLimitFilter : public Filter {
 public:
  struct Options {
    Predicate predicate;                                  // which records are limited; none: all
    std::function<std::string(const LogRecord&)> key_fn;  // none: logger and normalised message
    Clock clock = std::chrono::system_clock::now;
  };
  explicit RateLimitFilter(Seconds interval) : RateLimitFilter(interval, Options()) {}
  RateLimitFilter(Seconds interval, Options options);  // 0 or less limits nothing

  bool filter(const LogRecord& record) override;

 private:
  void evict_stale(TimePoint now);

  const Seconds interval_;
  const Options options_;
  std::mutex mutex_;
  std::map<std::string, TimePoint> last_emit_by_key_;
};

// Lets through what matters, and the traces of what was sent to the game.
class TrackedLogFilter : public Filter {
 public:
  explicit TrackedLogFilter(int min_level = INFO, bool include_input_debug = true)
      : min_level_(min_level), include_input_debug_(include_input_debug) {}

  bool filter(const LogRecord& record) override;

 private:
  const int min_level_;
  const bool include_input_debug_;
};

}  // namespace corvane::logging
