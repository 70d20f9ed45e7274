#pragma once

#include <atomic>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <thread>

namespace corvane {

// The end that a player may put to a run, at any moment: by the stop button, by closing the program and,
// for most features, by Esc. Work and wait with `token`, in every call of the sender too.
class RunStop {
 public:
  // With `escape_is_down`, an Esc ends the run, also one that is down already.
  explicit RunStop(const std::stop_token& requested, std::function<bool()> escape_is_down = {});
  ~RunStop();
  RunStop(const RunStop&) = delete;
  RunStop& operator=(const RunStop&) = delete;

  std::stop_token token() const { return stop_.get_token(); }
  bool requested() const { return stop_.stop_requested(); }
  bool by_escape() const { return by_escape_; }
  // "已中止", or "已由 ESC 中止".
  std::string status() const;

 private:
  void check_escape();

  const std::function<bool()> escape_is_down_;
  std::stop_source stop_;
  std::atomic<bool> by_escape_ = false;
  std::stop_callback<std::function<void()>> on_request_;
  std::jthread watcher_;
};

}  // namespace corvane
