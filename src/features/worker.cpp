#include "features/worker.h"

#include <condition_variable>
#include <mutex>
#include <thread>

#include "log/logger.h"

namespace corvane {

// Shared with the thread and the posted end report, which may outlive the worker.
struct Worker::State {
  std::mutex mutex;
  std::condition_variable ended;
  int threads = 0;  // a new run may start while the thread before it is still on its way out
  bool running = false;
  std::stop_source stop;
};

Worker::Worker(std::string name, PostToUi post)
    : name_(std::move(name)), post_(std::move(post)), state_(std::make_shared<State>()) {}

Worker::~Worker() {
  request_stop();
  std::unique_lock lock(state_->mutex);
  state_->ended.wait(lock, [this] { return state_->threads == 0; });
}

bool Worker::start(Run run, EndReport failed) {
  std::lock_guard lock(state_->mutex);
  if (state_->running) return false;
  state_->stop = std::stop_source();

  std::thread([state = state_, stop = state_->stop.get_token(), post = post_, name = name_,
               run = std::move(run), failed = std::move(failed)]() mutable {
    EndReport report;
    try {
      report = run(stop);
    } catch (...) {
      logging::root.exception("{} failed", name);
      report = std::move(failed);
    }
    // What the run holds must be gone before anyone who waits for the thread goes on.
    run = nullptr;
    try {
      post([state, report = std::move(report)] {
        {
          std::lock_guard ended(state->mutex);
          state->running = false;
        }
        if (report) report();
      });
    } catch (...) {
      logging::root.exception("{} could not report its end", name);
    }
    post = nullptr;
    failed = nullptr;
    std::lock_guard ended(state->mutex);
    --state->threads;
    state->ended.notify_all();
  }).detach();
  state_->running = true;
  ++state_->threads;
  return true;
}

void Worker::request_stop() {
  std::lock_guard lock(state_->mutex);
  state_->stop.request_stop();
}

bool Worker::running() const {
  std::lock_guard lock(state_->mutex);
  return state_->running;
}

bool Worker::wait(std::chrono::milliseconds time) {
  std::unique_lock lock(state_->mutex);
  return state_->ended.wait_for(lock, time, [this] { return state_->threads == 0; });
}

}  // namespace corvane
