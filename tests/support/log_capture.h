#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "src/logging_utils.h"

namespace corvane {

// The messages logged while this object lives.
class LogCapture {
 public:
  LogCapture() { logging::attach(lines_); }
  ~LogCapture() { logging::detach_all(); }

  std::vector<std::string> messages() const { return lines_->copy(); }

 private:
  class Lines final : public logging::Handler {
   public:
    void handle(const logging::LogRecord& record) override {
      std::lock_guard lock(mutex_);
      messages_.push_back(record.message);
    }
    std::vector<std::string> copy() const {
      std::lock_guard lock(mutex_);
      return messages_;
    }

   private:
    mutable std::mutex mutex_;
    std::vector<std::string> messages_;
  };

  std::shared_ptr<Lines> lines_ = std::make_shared<Lines>();
};

}  // namespace corvane
