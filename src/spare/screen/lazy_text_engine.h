#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "screen/text_engine.h"

namespace corvane {

// An engine that is started by its first reading, and by the next one when that fails.
class LazyTextEngine : public TextEngine {
 public:
  explicit LazyTextEngine(std::function<std::unique_ptr<TextEngine>()> start) : start_(std::move(start)) {}
  std::vector<OcrLine> read(const Picture& picture, std::stop_token stop) override {
    if (!engine_) engine_ = start_();
    return engine_->read(picture, std::move(stop));
  }

 private:
  std::function<std::unique_ptr<TextEngine>()> start_;  // throws when it can't
  std::unique_ptr<TextEngine> engine_;
};

}  // namespace corvane
