#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "features/feature_guard.h"
#include "game/chat_line.h"
#include "readiness/input_runtime.h"
#include "tests/support/recording_gui.h"
#include "tests/support/recording_sender.h"
#include "tests/support/temp_folder.h"

namespace corvane {

// A game, a window and senders that only write down what reaches them.
class MemoryFixture : public testing::Test {
 protected:
  RuntimeMachine machine() {
    return {.detect =
                [this] {
                  RuntimeDiagnostics found;
                  found.ready = runtime_ready;
                  found.effective_backend = InputBackend::SendInput;
                  return found;
                },
            .create_sender = [this](InputBackend) -> BringUpResult {
              senders.push_back(std::make_shared<RecordingSender>());
              senders.back()->on_operation = on_operation;
              return {senders.back(), ""};
            },
            .run_installer = {}};
  }

  GameDesktop desktop() {
    return {.find_game_window = [this]() -> std::optional<WindowRecord> {
              if (!game_runs) return std::nullopt;
              return window;
            },
            .measure = [this](WindowHandle) { return game_runs ? std::optional(window) : std::nullopt; },
            .bring_to_front = [this](WindowHandle wanted,
                                     const std::stop_token&) { return wanted == 7 && game_comes_to_front; },
            .is_in_front = [this](WindowHandle) { return clicks_elsewhere-- <= 0; },
            .window_at = [this](WinPoint) -> WindowHandle { return game_is_covered ? 8 : 7; },
            .set_clipboard =
                [this](std::string_view text) {
                  clipboard = text;
                  return true;
                }};
  }

  PostToUi poster() {
    return [this](std::function<void()> work) { gui.call_in_ui_thread(std::move(work)); };
  }

  // The worker's thread ends, then the window hears of it.
  void finish(Worker& worker) {
    ASSERT_TRUE(worker.wait(std::chrono::seconds(20)));
    gui.run_posted();
  }

  std::vector<std::string> sent() const {
    return senders.empty() ? std::vector<std::string>{} : senders.back()->sent();
  }

  // To be changed while no worker runs, or by its sender's operations.
  bool runtime_ready = true;
  bool game_runs = true;
  WindowRecord window{7, 100, 50, 1920, 1440, "Lineage Classic"};
  bool game_comes_to_front = true;
  int clicks_elsewhere = 0;  // each takes the front from the game in the middle of a line
  bool game_is_covered = false;
  std::string clipboard;
  std::function<bool(const std::string&, const std::stop_token&)> on_operation =
      [](const std::string&, const std::stop_token&) { return true; };
  std::vector<std::shared_ptr<RecordingSender>> senders;

  const testing_support::TempFolder folder;
  const std::filesystem::path settings_file = folder.write("tarnwick.yaml",
                                                           "one_click_memory:\n"
                                                           "  step_delay_ms: 100\n"
                                                           "  hotkey_to_click_delay_ms: 0\n"
                                                           "  scroll_anchor_click_delay_ms: 0\n"
                                                           "  remember_to_escape_delay_ms: 0\n");
  ConfigManager settings{settings_file};
  RecordingGui gui;
  FeatureGuard guard;
  InputRuntime runtime{settings, folder.path(), machine()};
};

}  // namespace corvane
