#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "features/diagnosis/key_test_card.h"
#include "features/feature_run.h"
#include "platform/input_records.h"

namespace corvane {

// The desktop's two ways to send a key, called directly: the test is about them, not about the sender.
struct KeyCalls {
  std::function<bool(const platform::WinInput&)> send_input;
  std::function<bool(std::uint8_t virtual_key, std::uint8_t scan_code, std::uint32_t flags)> keybd_event;
  std::function<bool()> modifier_is_held;  // by the player
};
KeyCalls desktop_key_calls();

struct KeyMethodResult {
  std::string label;
  std::string text;  // "OK" when the desktop took the key; whether the game did, only the player sees
};

// Presses the key once by each of four methods, with a pause before each in which the player can go to
// the game, and never while the player holds a modifier. Ends early, with the key up, when a stop is
// requested.
std::vector<KeyMethodResult> diagnose_key_methods(std::string_view key, std::chrono::milliseconds hold,
                                                  const KeyCalls& calls, std::stop_token stop);

// The key-method card.
class KeyDiagnosis {
 public:
  KeyDiagnosis(const FeatureServices& services, KeyTestCard& card, KeyCalls calls = desktop_key_calls());

  void diagnose(const std::string& key, std::chrono::milliseconds hold);

 private:
  KeyTestCard& card_;
  const KeyCalls calls_;
  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
