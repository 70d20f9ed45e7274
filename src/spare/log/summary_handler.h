#pragma once

#include <chrono>
#include <cstddef>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "log/log_handlers.h"
#include "spare/log/log_filters.h"

namespace corvane::logging {

// A log file that holds noisy records back and writes how often each came instead: a short block ahead
// of the next record once a window of time is over, and at the end.
class AiSummaryHandler : public FileHandler {
 public:
  struct Options {
    Seconds flush_interval{5.0};    // at least 1 s
    std::size_t top_k_events = 8;   // lines in a block; at least 1
    Predicate summarize_predicate;  // which records are held back; none: a fixed choice of chatter
    std::vector<std::shared_ptr<Filter>> filters = {};
    Mode mode = Mode::Append;
    HandlerOptions handler{0, format_message_only};
    Clock clock = std::chrono::system_clock::now;
  };
  explicit AiSummaryHandler(const std::filesystem::path& file) : AiSummaryHandler(file, Options()) {}
  AiSummaryHandler(const std::filesystem::path& file, Options options);
  ~AiSummaryHandler() override;

 protected:
  void emit(const LogRecord& record) override;

 private:
  struct Event {
    std::string label;
    std::size_t count;
  };

  bool should_summarize(const LogRecord& record) const;
  void flush_summary(bool force);
  void emit_summary_line(std::string text);

  const Options options_;
  TimePoint bucket_started_at_;
  std::vector<Event> events_;  // of the current window, in the order of their first record
};

}  // namespace corvane::logging
