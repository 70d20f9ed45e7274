#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>

#include "readiness/machine.h"

namespace corvane {

// A sender that only counts how many of its kind are open.
class CountedSender final : public InputSender {
 public:
  explicit CountedSender(std::atomic<int>& open) : open_(open) { ++open_; }
  void close() override {
    if (!closed_.exchange(true)) --open_;
  }
  bool closed() const { return closed_; }
  void fail() { failing_ = true; }  // from now on it refuses every stroke

  std::string_view backend_label() const override { return "Interception"; }
  std::optional<Turn> take_turn(std::stop_token) override { return Turn(turn_); }
  SendResult tap_scancode(int, std::chrono::milliseconds, bool, std::stop_token, Way) override {
    return result();
  }
  SendResult hold_scancode(int, bool, std::stop_token) override { return result(); }
  bool release_scancode(int, bool) override { return !closed_ && !failing_; }
  SendResult left_click(int, int, ClickTiming, std::stop_token, Way) override { return result(); }
  SendResult left_click_in_place(std::chrono::milliseconds, std::stop_token) override { return result(); }
  SendResult paste_and_enter(PasteOptions, std::stop_token) override { return result(); }
  SendResult send_command_text_and_enter(std::string_view, ChatLineOptions, std::stop_token) override {
    return result();
  }
  bool user_presses_escape() override { return false; }

 private:
  SendResult result() const { return closed_ ? SendResult::Refused : SendResult::Ok; }

  std::atomic<int>& open_;
  std::atomic<bool> closed_ = false;
  std::atomic<bool> failing_ = false;
  std::recursive_timed_mutex turn_;
};

inline MachineReport working_driver() {
  MachineReport found;
  found.platform_name = "win32";
  found.injection_mode = "driver";
  found.platform_ok = found.mode_ok = found.has_input_rights = true;
  found.architecture = "x64";
  found.effective_backend = InputBackend::Interception;
  found.interception_supported = found.driver_dll_ok = true;
  found.interception_service_ok = found.interception_device_ok = true;
  found.interception_context_ok = found.interception_send_ok = true;
  found.ready = true;
  return found;
}

inline MachineReport missing_driver() {
  MachineReport found = working_driver();
  found.interception_service_ok = found.interception_device_ok = false;
  found.interception_context_ok = found.interception_send_ok = found.ready = false;
  return found;
}

// What the program meets; to be changed between calls only.
struct FakeMachine {
  MachineReport diagnostics = working_driver();
  std::string sender_error;  // not empty: no sender can be made
  std::function<InstallerRun()> installer = [] { return InstallerRun::Failed; };

  std::atomic<int> senders_made = 0;
  std::atomic<int> senders_open = 0;
  std::atomic<int> installer_runs = 0;

  Machine machine() {
    return {[this] { return diagnostics; },
            [this](InputBackend) -> BringUpResult {
              if (!sender_error.empty()) return {nullptr, sender_error};
              ++senders_made;
              return {std::make_shared<CountedSender>(senders_open), ""};
            },
            [this](const auto&, const auto&, std::stop_token) {
              ++installer_runs;
              return installer();
            }};
  }
};

}  // namespace corvane
