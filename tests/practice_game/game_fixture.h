#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "features/feature_run.h"
#include "game/game_window.h"
#include "input/scan_codes.h"
#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "platform/input_calls.h"
#include "tests/practice_game/game_client.h"
#include "tests/support/recording_window.h"
#include "tests/support/temp_folder.h"

namespace corvane {

inline Machine desktop_without_driver() {
  return {.detect =
              [] {
                MachineReport found;
                found.ready = true;
                found.effective_backend = InputBackend::SendInput;
                return found;
              },
          .create_sender = [](InputBackend) -> BringUpResult {
            return {std::make_shared<StrokeSender>(std::make_unique<SendInputDevice>()), ""};
          },
          .run_installer = {}};
}

// A key of the player's, which the sender knows nothing of.
inline void player_escape(bool down) {
  platform::WinInput input{};
  input.type = platform::INPUT_KEYBOARD;
  input.u.ki.wScan = SCAN_ESC;
  input.u.ki.dwFlags = platform::KEYEVENTF_SCANCODE | (down ? 0 : platform::KEYEVENTF_KEYUP);
  ASSERT_TRUE(platform::SendInput(input));
}

// Settings: haste for 5 s, with 2 s of it for each cast and 1 s of waiting before it.
inline const std::string QUICK_HASTE =
    "input:\n"
    "  test_sequence_step_delay_sec: 0.1\n"
    "  haste_accumulate:\n"
    "    target_buff_seconds: 5\n"
    "    buff_per_cast_seconds: 2\n"
    "    cast_mp_cost: 1\n"
    "    mp_tick_seconds: 1\n";

// What features get from the program on a real desktop, with the practice game in front.
class GameFixture : public testing::Test {
 protected:
  explicit GameFixture(const std::string& settings_text)
      : settings(folder.write("tarnwick.yaml", settings_text)) {}

  GameClient game;
  const testing_support::TempFolder folder;
  ConfigManager settings;
  RecordingWindow window;
  FeatureGuard guard;
  InputReadiness readiness{settings, folder.path(), desktop_without_driver()};
  GameWindow game_window{read_game_window_search(settings)};
  FeatureServices services{
      settings, readiness, guard, window, game_desktop(game_window, [] { return false; }), {}};
};

}  // namespace corvane
