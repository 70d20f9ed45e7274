#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "features/feature_run.h"
#include "tests/support/recording_card.h"
#include "tests/support/recording_sender.h"
#include "tests/support/recording_window.h"
#include "tests/support/temp_folder.h"

namespace corvane {

// What features get from the program, with a game, a window and senders that only write down what reaches
// them.
class FeatureFixture : public testing::Test {
 protected:
  explicit FeatureFixture(const std::string& settings_text = "{}") : settings_text_(settings_text) {}

  Machine machine() {
    return {.detect =
                [this] {
                  MachineReport found;
                  found.ready = input_ready;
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
              return game_window;
            },
            .find_game_windows = [this] { return std::vector<WindowRecord>(game_runs, game_window); },
            .measure = [this](WindowHandle) { return game_runs ? std::optional(game_window) : std::nullopt; },
            .program_name = [](WindowHandle) { return std::string("game"); },
            .bring_to_front = [this](WindowHandle handle,
                                     const std::stop_token&) { return handle == 7 && game_comes_to_front; },
            .is_in_front = [this](WindowHandle) { return clicks_elsewhere-- <= 0; },
            .window_at = [this](WinPoint) -> WindowHandle { return game_is_covered ? 8 : 7; },
            .set_clipboard =
                [this](std::string_view text) {
                  clipboard = text;
                  return true;
                },
            .responds = [this](WindowHandle, const std::stop_token&) { return game_responds; },
            .watch =
                [this](WindowHandle) {
                  return [this] {
                    return game_responds ? platform::WindowState::Answers : platform::WindowState::Hangs;
                  };
                },
            .pointer = [this] { return std::optional(pointer); },
            .holds_left_button = [this] { return holds_left_button; },
            .holds_modifier = [this] { return holds_modifier; },
            .moves_windows = [this] { return moves_windows; },
            .chooses_from_list = [this] { return chooses_from_list; }};
  }

  // The worker's thread ends, then the window hears of it.
  void finish(Worker& worker) {
    ASSERT_TRUE(worker.wait(std::chrono::seconds(20)));
    window.run_posted();
  }

  std::vector<std::string> sent() const {
    return senders.empty() ? std::vector<std::string>{} : senders.back()->sent();
  }

  // To be changed while no worker runs, or by its sender's operations.
  bool input_ready = true;
  bool game_runs = true;
  WindowRecord game_window{7, 100, 50, 1920, 1440, "Lineage Classic"};
  bool game_comes_to_front = true;
  bool game_responds = true;
  int clicks_elsewhere = 0;  // each takes the front from the game in the middle of a line
  bool game_is_covered = false;
  std::string clipboard;
  WinPoint pointer{500, 400};
  bool holds_left_button = false;
  bool holds_modifier = false;
  bool moves_windows = false;
  bool chooses_from_list = false;
  std::function<bool(const std::string&, const std::stop_token&)> on_operation =
      [](const std::string&, const std::stop_token&) { return true; };
  std::vector<std::shared_ptr<RecordingSender>> senders;

  const std::string settings_text_;
  const testing_support::TempFolder folder;
  const std::filesystem::path settings_file = folder.write("tarnwick.yaml", settings_text_);
  ConfigManager settings{settings_file};
  RecordingWindow window;
  FeatureGuard guard;
  InputReadiness readiness{settings, folder.path(), machine()};
  FeatureServices services{settings, readiness, guard, window, desktop(), {}};
};

}  // namespace corvane
