#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "features/app_window.h"

namespace corvane {

// The window as a test sees it. Work for the window's thread waits until the test runs it.
class RecordingWindow final : public AppWindow {
 public:
  void run_posted() {
    for (;;) {
      std::unique_lock lock(mutex_);
      if (posted_.empty()) return;
      const auto work = std::move(posted_.front());
      posted_.pop_front();
      lock.unlock();
      work();
    }
  }
  std::vector<std::string> notices() const {
    std::lock_guard lock(mutex_);
    return notices_;
  }
  std::string question() const {  // the last one
    std::lock_guard lock(mutex_);
    return question_;
  }

  // The player's answers; to be set before other threads come in.
  ShowNotice on_notice = [](const Notice&) { return true; };
  std::function<bool(const Question&)> on_question = [](const Question&) { return true; };

  void post(std::function<void()> call) override {
    std::lock_guard lock(mutex_);
    posted_.push_back(std::move(call));
  }
  bool notify(const Notice& notice) override {
    {
      std::lock_guard lock(mutex_);
      notices_.push_back(notice.title);
    }
    return on_notice(notice);
  }
  bool confirm(const Question& question) override {
    {
      std::lock_guard lock(mutex_);
      question_ = question.message;
    }
    return on_question(question);
  }

 private:
  mutable std::mutex mutex_;
  std::deque<std::function<void()>> posted_;
  std::vector<std::string> notices_;
  std::string question_;
};

}  // namespace corvane
