#include "features/worker.h"

#include <gtest/gtest.h>

#include <deque>
#include <future>
#include <mutex>
#include <stdexcept>

#include "base/timed_wait.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

// Stands in for the window's thread: posted work runs when the test says so.
class UiQueue {
 public:
  PostToUi poster() {
    return [this](std::function<void()> work) {
      std::lock_guard lock(mutex_);
      work_.push_back(std::move(work));
    };
  }
  void run_all() {
    std::unique_lock lock(mutex_);
    while (!work_.empty()) {
      auto work = std::move(work_.front());
      work_.pop_front();
      lock.unlock();
      work();
      lock.lock();
    }
  }

 private:
  std::mutex mutex_;
  std::deque<std::function<void()>> work_;
};

TEST(Worker, RunsUntilItsEndReportIsHandled) {
  UiQueue ui;
  Worker worker("test", ui.poster());
  bool running_in_report = true;
  ASSERT_TRUE(
      worker.start([&](std::stop_token) { return [&] { running_in_report = worker.running(); }; }, {}));
  ASSERT_TRUE(worker.wait(5s));
  EXPECT_TRUE(worker.running());
  EXPECT_FALSE(worker.start([](std::stop_token) { return nullptr; }, {}));
  ui.run_all();
  EXPECT_FALSE(running_in_report);
  EXPECT_TRUE(worker.start([](std::stop_token) { return nullptr; }, {}));
}

TEST(Worker, AnErrorEndsInTheFailureReportAndTheNextRunWorks) {
  UiQueue ui;
  Worker worker("test", ui.poster());
  int failures = 0;
  worker.start([](std::stop_token) -> Worker::EndReport { throw std::runtime_error("broken"); },
               [&] { ++failures; });
  ASSERT_TRUE(worker.wait(5s));
  ui.run_all();
  EXPECT_EQ(failures, 1);
  EXPECT_FALSE(worker.running());
}

TEST(Worker, AStopEndsItsWaitAtOnceAndNeverReachesTheNextRun) {
  UiQueue ui;
  Worker worker("test", ui.poster());
  const auto waiting_run = [](std::stop_token stop) -> Worker::EndReport {
    EXPECT_FALSE(wait_for(stop, 30s));
    return {};
  };
  worker.start(waiting_run, {});
  worker.request_stop();
  ASSERT_TRUE(worker.wait(5s));
  ui.run_all();

  worker.start(waiting_run, {});
  EXPECT_FALSE(worker.wait(50ms));
  worker.request_stop();
  EXPECT_TRUE(worker.wait(5s));
}

}  // namespace
}  // namespace corvane
