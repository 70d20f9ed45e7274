#pragma once

#include <fmt/format.h>

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "base/timed_wait.h"
#include "input/input_sender.h"

namespace corvane {

// Writes down what a feature sends, such as "key 64" or "type /記憶".
class RecordingSender final : public InputSender {
 public:
  // The test's say in each operation, on the feature's thread; false: it fails. To be set before the start.
  std::function<bool(const std::string& operation, const std::stop_token& stop)> on_operation =
      [](const std::string&, const std::stop_token&) { return true; };
  std::atomic<bool> escape_down = false;

  std::vector<std::string> sent() const {
    std::lock_guard lock(mutex_);
    return sent_;
  }

  std::string_view backend_label() const override { return "SendInput"; }
  std::optional<Turn> take_turn(std::stop_token stop) override {
    Turn turn(turn_, std::defer_lock);
    // The thread sanitizer doesn't know the timed lock.
    while (!turn.try_lock()) {
      if (!wait_for(stop, std::chrono::milliseconds(1))) return std::nullopt;
    }
    if (stop.stop_requested()) return std::nullopt;
    return turn;
  }
  bool tap_scancode(int scan_code, std::chrono::milliseconds, bool, std::stop_token stop,
                    StillInFront still_in_front) override {
    return (!still_in_front || still_in_front()) && operate(fmt::format("key {}", scan_code), stop);
  }
  bool hold_scancode(int scan_code, bool) override { return operate(fmt::format("hold {}", scan_code), {}); }
  bool release_scancode(int scan_code, bool) override {
    return operate(fmt::format("release {}", scan_code), {});
  }
  bool left_click(int x, int y, ClickTiming, std::stop_token stop, StillInFront) override {
    return operate(fmt::format("click {},{}", x, y), stop);
  }
  bool left_click_in_place(std::chrono::milliseconds, std::stop_token stop) override {
    return operate("click", stop);
  }
  bool paste_and_enter(PasteOptions options, std::stop_token stop) override {
    return operate("paste", stop) && (!options.still_in_front || options.still_in_front());
  }
  bool send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                   std::stop_token stop) override {
    return operate(fmt::format("type {}", command), stop) &&
           (!options.still_in_front || options.still_in_front());
  }
  bool user_presses_escape() override { return escape_down; }
  void close() override { closed_ = true; }

 private:
  bool operate(const std::string& operation, const std::stop_token& stop) {
    const auto turn = take_turn(stop);
    if (!turn || closed_) return false;
    {
      std::lock_guard lock(mutex_);
      sent_.push_back(operation);
    }
    return on_operation(operation, stop) && !stop.stop_requested();
  }

  std::recursive_timed_mutex turn_;
  mutable std::mutex mutex_;
  std::vector<std::string> sent_;
  std::atomic<bool> closed_ = false;
};

}  // namespace corvane
