#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "log/logger.h"

namespace corvane::testing_support {

// Collects what is logged while it lives.
class CapturedLog {
 public:
  CapturedLog() { logging::attach(handler_); }
  CapturedLog(const CapturedLog&) = delete;
  CapturedLog& operator=(const CapturedLog&) = delete;
  ~CapturedLog() { logging::detach_all(); }

  std::vector<std::string> messages() const {
    std::lock_guard lock(handler_->mutex);
    return handler_->messages;
  }

 private:
  struct Collector : logging::Handler {
    void handle(const logging::LogRecord& record) override {
      std::lock_guard lock(mutex);
      messages.push_back(record.message);
    }
    std::mutex mutex;
    std::vector<std::string> messages;
  };
  std::shared_ptr<Collector> handler_ = std::make_shared<Collector>();
};

}  // namespace corvane::testing_support
