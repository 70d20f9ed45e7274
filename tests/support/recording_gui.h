#pragma once

#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "features/gui_port.h"

namespace corvane {

// The window as a test sees it: remembers what was shown, by the name of the method that showed it. Work
// for the window's thread waits until the test runs it.
class RecordingGui final : public GuiPort,
                           RememberCard,
                           OneClickCard,
                           AutoClickCard,
                           AutoSpellCard,
                           AutoTypeCard,
                           TextClickCard,
                           RuntimeCard,
                           KeyTestCard {
 public:
  // All texts that one method has shown, oldest first; a mark is "true" or "false".
  std::vector<std::string> shown(const std::string& method) const {
    std::lock_guard lock(mutex_);
    const auto at = shown_.find(method);
    return at == shown_.end() ? std::vector<std::string>() : at->second;
  }
  std::string last(const std::string& method) const {
    const auto texts = shown(method);
    return texts.empty() ? "" : texts.back();
  }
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

  // The player's answers; to be set before other threads come in.
  ShowNotice on_notice = [](const Notice&) { return true; };
  std::function<bool(const Question&)> on_question = [](const Question&) { return true; };
  GuiActions actions;

  RememberCard& remember_card() override { return *this; }
  OneClickCard& one_click_card() override { return *this; }
  AutoClickCard& auto_click_card() override { return *this; }
  AutoSpellCard& auto_spell_card() override { return *this; }
  AutoTypeCard& auto_type_card() override { return *this; }
  TextClickCard& text_click_card() override { return *this; }
  RuntimeCard& runtime_card() override { return *this; }
  KeyTestCard& key_test_card() override { return *this; }

  void bind_callbacks(GuiActions bound) override { actions = std::move(bound); }
  void run() override {}
  void close() override {}
  void call_in_ui_thread(std::function<void()> work) override {
    std::lock_guard lock(mutex_);
    posted_.push_back(std::move(work));
  }
  void trigger_auto_click_start() override { show("trigger_auto_click_start", ""); }
  void trigger_auto_click_stop() override { show("trigger_auto_click_stop", ""); }
  bool notify(const Notice& notice) override {
    show("notify", notice.title);
    return on_notice(notice);
  }
  bool confirm(const Question& question) override {
    show("confirm", question.message);
    return on_question(question);
  }

 private:
  void show(const std::string& method, std::string text) {
    std::lock_guard lock(mutex_);
    shown_[method].push_back(std::move(text));
  }
  void show(const std::string& method, bool mark) { show(method, std::string(mark ? "true" : "false")); }

  void update_remember_command_status(std::string text) override { show(__func__, text); }
  void set_remember_command_sending(bool sending) override { show(__func__, sending); }
  void set_one_click_profile_options(std::vector<std::string>, std::string selected) override {
    show(__func__, selected);
  }
  void set_one_click_points_options(std::vector<std::string>, std::string label) override {
    show(__func__, label);
  }
  void update_one_click_progress(int current, int total, std::string name, std::string state) override {
    show(__func__, std::to_string(current) + "/" + std::to_string(total) + " " + name + " " + state);
  }
  void update_one_click_status(std::string text) override { show(__func__, text); }
  void set_one_click_memory_running(bool running) override { show(__func__, running); }
  void update_auto_click_status(std::string text) override { show(__func__, text); }
  void set_auto_clicking(bool clicking) override { show(__func__, clicking); }
  void update_auto_spell_status(std::string text) override { show(__func__, text); }
  void update_auto_type_status(std::string text) override { show(__func__, text); }
  void update_text_click_status(std::string text) override { show(__func__, text); }
  void update_runtime_diagnostic_status(std::string text) override { show(__func__, text); }
  void update_runtime_diagnostic_details(std::string text) override { show(__func__, text); }
  void update_backend_type(InputBackend backend) override {
    show(__func__, std::to_string(static_cast<int>(backend)));
  }
  void set_runtime_repair_running(bool running) override { show(__func__, running); }
  void update_key_diag_status(std::string text) override { show(__func__, text); }
  void update_key_diag_details(std::string text) override { show(__func__, text); }
  void set_key_diag_running(bool running) override { show(__func__, running); }

  mutable std::mutex mutex_;
  std::map<std::string, std::vector<std::string>> shown_;
  std::deque<std::function<void()>> posted_;
};

}  // namespace corvane
