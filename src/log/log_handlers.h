#pragma once

#include <cstdio>
#include <filesystem>
#include <mutex>
#include <string>

#include "log/logger.h"

// Where the log's records go, and what they look like there.
namespace corvane::logging {

// "2024-05-01 13:45:07,123 [INFO] root: …", local time; what an error said follows on lines of its own.
std::string format_record(const LogRecord& record);
std::string format_message_only(const LogRecord& record);

struct HandlerOptions {
  int level = 0;  // the lowest that passes
  std::string (*formatter)(const LogRecord&) = format_record;
};

// Writes each record at once and whole, so that two threads' lines never mix and none is lost in a crash.
class StreamHandler : public Handler {
 public:
  void handle(const LogRecord& record) final;

 protected:
  StreamHandler(std::FILE* stream, HandlerOptions options);

  // What to do with a record that passed; one thread at a time.
  virtual void emit(const LogRecord& record) { write_line(record); }
  void write_line(const LogRecord& record);

  std::FILE* const stream_;

 private:
  const HandlerOptions options_;
  std::mutex mutex_;
  bool failing_ = false;
};

// The process's standard error stream.
class ConsoleHandler : public StreamHandler {
 public:
  explicit ConsoleHandler(HandlerOptions options = {});
};

class FileHandler : public StreamHandler {
 public:
  enum class Mode { Append, Replace };

  // Throws std::system_error when the file can't be opened.
  explicit FileHandler(const std::filesystem::path& file, HandlerOptions options = {},
                       Mode mode = Mode::Append);
  ~FileHandler() override;
};

}  // namespace corvane::logging
