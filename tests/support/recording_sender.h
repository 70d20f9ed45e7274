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
  SendResult tap_scancode(int scan_code, std::chrono::milliseconds, bool, std::stop_token stop,
                          Way way) override {
    return operate(fmt::format("key {}", scan_code), stop, way);
  }
  SendResult hold_scancode(int scan_code, bool, std::stop_token stop) override {
    return operate(fmt::format("hold {}", scan_code), stop);
  }
  bool release_scancode(int scan_code, bool) override {
    return operate(fmt::format("release {}", scan_code)) == SendResult::Ok;
  }
  SendResult left_click(int x, int y, ClickTiming, std::stop_token stop, Way way) override {
    return operate(fmt::format("click {},{}", x, y), stop, way);
  }
  SendResult left_click_in_place(std::chrono::milliseconds, std::stop_token stop) override {
    return operate("click", stop);
  }
  SendResult paste_and_enter(PasteOptions options, std::stop_token stop) override {
    const SendResult pasted = operate("paste", stop);
    return pasted == SendResult::Ok && options.way ? options.way() : pasted;
  }
  SendResult send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                         std::stop_token stop) override {
    const SendResult typed = operate(fmt::format("type {}", command), stop);
    return typed == SendResult::Ok && options.way ? options.way() : typed;
  }
  bool user_presses_escape() override { return escape_down; }
  void close() override { closed_ = true; }

 private:
  SendResult operate(const std::string& operation, const std::stop_token& stop = {}, const Way& way = {}) {
    const auto turn = take_turn(stop);
    if (!turn) return SendResult::Stopped;
    if (closed_) return SendResult::Refused;
    if (const SendResult free = way ? way() : SendResult::Ok; free != SendResult::Ok) return free;
    {
      std::lock_guard lock(mutex_);
      sent_.push_back(operation);
    }
    const bool accepted = on_operation(operation, stop);
    if (stop.stop_requested()) return SendResult::Stopped;
    return accepted ? SendResult::Ok : SendResult::Refused;
  }

  std::recursive_timed_mutex turn_;
  mutable std::mutex mutex_;
  std::vector<std::string> sent_;
  std::atomic<bool> closed_ = false;
};

}  // namespace corvane
