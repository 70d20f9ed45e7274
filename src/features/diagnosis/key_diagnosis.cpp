#include "features/diagnosis/key_diagnosis.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <tuple>

#include "base/text_utils.h"
#include "base/timed_wait.h"
#include "input/player_input.h"
#include "input/scan_codes.h"
#include "log/logger.h"
#include "platform/input_calls.h"
#include "platform/key_codes.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

constexpr std::chrono::seconds PAUSE{2};
constexpr std::chrono::seconds PATIENCE_WITH_MODIFIERS{10};
constexpr milliseconds LEAST_HOLD{50};
constexpr milliseconds LONGEST_HOLD{10'000};  // no button ends the test, and a typed zero is soon too many

enum class Call { SendInput, KeybdEvent };

struct KeyMethod {
  std::string_view label;
  Call call;
  bool by_scan_code;
};

constexpr KeyMethod METHODS[] = {{"A: SendInput+Scancode", Call::SendInput, true},
                                 {"B: keybd_event+Scancode", Call::KeybdEvent, true},
                                 {"C: keybd_event+VK", Call::KeybdEvent, false},
                                 {"D: SendInput+VK", Call::SendInput, false}};

struct Codes {
  int scan_code;
  int virtual_key;
};

bool send(const KeyMethod& method, Codes codes, bool up, const KeyCalls& calls) {
  const auto virtual_key = static_cast<std::uint8_t>(method.by_scan_code ? 0 : codes.virtual_key);
  const auto scan_code = static_cast<std::uint8_t>(method.by_scan_code ? codes.scan_code : 0);
  const std::uint32_t flags =
      (method.by_scan_code ? platform::KEYEVENTF_SCANCODE : 0) | (up ? platform::KEYEVENTF_KEYUP : 0);
  if (method.call == Call::KeybdEvent) return calls.keybd_event(virtual_key, scan_code, flags);
  platform::WinInput input{};
  input.type = platform::INPUT_KEYBOARD;
  input.u.ki = {virtual_key, scan_code, flags, 0, 0};
  return calls.send_input(input);
}

// Alt, still down from the way to the game, would make F4 close it.
bool wait_for_bare_key(const KeyCalls& calls, const std::stop_token& stop) {
  const auto deadline = std::chrono::steady_clock::now() + PATIENCE_WITH_MODIFIERS;
  while (calls.modifier_is_held()) {
    if (std::chrono::steady_clock::now() > deadline || !wait_for(stop, milliseconds(20))) return false;
  }
  return true;
}

// The key goes up whatever became of its press and of the wait.
std::string press_once(const KeyMethod& method, Codes codes, milliseconds hold, const KeyCalls& calls,
                       std::stop_token stop) {
  if (!wait_for_bare_key(calls, stop)) return "FAIL: 請放開 Shift、Ctrl、Alt 鍵";
  const bool down = send(method, codes, false, calls);
  std::ignore = wait_for(stop, hold);
  const bool up = send(method, codes, true, calls);
  return down && up ? "OK" : fmt::format("FAIL: sent={:d},{:d}", down, up);
}

bool succeeded(const KeyMethodResult& result) {
  return result.text == "OK";
}

std::string lines(const std::vector<KeyMethodResult>& results) {
  std::vector<std::string> lines;
  for (const auto& result : results) {
    lines.push_back(fmt::format("  {} {}: {}", succeeded(result) ? "✓" : "✗", result.label, result.text));
  }
  return fmt::format("{}", fmt::join(lines, "\n"));
}

}  // namespace

KeyCalls desktop_key_calls() {
  return {platform::SendInput, platform::keybd_event, is_modifier_pressed};
}

std::vector<KeyMethodResult> diagnose_key_methods(std::string_view key, milliseconds hold,
                                                  const KeyCalls& calls, std::stop_token stop) {
  const std::string name = key.empty() ? "f5" : to_lower(trim(key));
  const auto scan_code = find_function_key(name);
  const auto* const names = scan_code ? platform::find_by_scan_code(*scan_code, false) : nullptr;
  if (!names) return {{"error", "不支援的按鍵: " + name}};
  hold = std::clamp(hold, LEAST_HOLD, LONGEST_HOLD);

  std::vector<KeyMethodResult> results;
  for (const KeyMethod& method : METHODS) {
    if (!wait_for(stop, PAUSE)) break;
    logging::root.info("=== 按鍵診斷步驟: {} (key={}, hold={}ms) ===", method.label, name, hold.count());
    std::string text = press_once(method, {names->scan_code, names->virtual_key}, hold, calls, stop);
    logging::root.info("    結果: {}", text);
    results.push_back({std::string(method.label), std::move(text)});
  }
  return results;
}

KeyDiagnosis::KeyDiagnosis(const FeatureServices& services, KeyTestCard& card, KeyCalls calls)
    : card_(card),
      calls_(std::move(calls)),
      run_(services,
           {.feature = Feature::KeyDiagnosis,
            .thread_name = "remember-location-key-diag",
            .failure = danger("診斷失敗"),
            .ends_by_escape = false,
            .sends_input = false},
           card) {
  card.bind({.diagnose = [this](const std::string& key, milliseconds hold) { diagnose(key, hold); }});
}

void KeyDiagnosis::diagnose(const std::string& key, milliseconds hold) {
  run_.start(warning(fmt::format("診斷中（{}, hold={}ms）…請切到遊戲視窗觀察", to_upper(key), hold.count())),
             [this, key, hold](const RunStop& stop, const auto&) {
               card_.show_details("");
               const auto results = diagnose_key_methods(key, hold, calls_, stop.token());
               card_.show_details(lines(results));
               return success(fmt::format("完成 — {}/{} 種方法成功送出",
                                          std::ranges::count_if(results, succeeded), results.size()));
             });
}

}  // namespace corvane
