#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "platform/records.h"
#include "src/scan_codes.h"

// Key codes, tables, fixed game-screen points and small records that the features share.
namespace corvane {

using platform::NO_WINDOW;
using platform::WindowHandle;
using platform::WinHardwareInput;
using platform::WinInput;
using platform::WinInputUnion;
using platform::WinKeyboardInput;
using platform::WinMouseInput;
using platform::WinPoint;
using platform::WinRect;

using platform::INPUT_KEYBOARD;
using platform::INPUT_MOUSE;
using platform::KEYEVENTF_EXTENDEDKEY;
using platform::KEYEVENTF_KEYUP;
using platform::KEYEVENTF_SCANCODE;
using platform::KEYEVENTF_UNICODE;
using platform::MOUSEEVENTF_LEFTDOWN;
using platform::MOUSEEVENTF_LEFTUP;

using platform::VK_ESCAPE;
using platform::VK_LBUTTON;
using platform::VK_LSHIFT;
using platform::VK_PAGEDOWN;
using platform::VK_PAGEUP;
using platform::VK_RSHIFT;
using platform::VK_SHIFT;

using KeyTable = std::array<std::pair<std::string_view, int>, 12>;
inline constexpr KeyTable FKEY_VK_MAP{{{"f1", 0x70},
                                       {"f2", 0x71},
                                       {"f3", 0x72},
                                       {"f4", 0x73},
                                       {"f5", 0x74},
                                       {"f6", 0x75},
                                       {"f7", 0x76},
                                       {"f8", 0x77},
                                       {"f9", 0x78},
                                       {"f10", 0x79},
                                       {"f11", 0x7A},
                                       {"f12", 0x7B}}};

// The code of a key by its name as the table spells it.
constexpr std::optional<int> find_key(const KeyTable& table, std::string_view name) {
  for (const auto& [key, code] : table) {
    if (key == name) return code;
  }
  return std::nullopt;
}

inline constexpr std::array<std::string_view, 5> DEFAULT_AUTO_SPELL_SEQUENCE{"f2", "f5", "f9", "f6", "f1"};
inline constexpr std::string_view AUTO_HASTE_PROFILE_VILLAGE = "累積加速(2h)-村莊";
inline constexpr std::string_view AUTO_HASTE_PROFILE_INN = "累積加速(2h)-旅館";
inline constexpr std::string_view AUTO_SPELL_SELF_CAST_TOKEN = "self_cast";
inline constexpr std::string_view AUTO_SPELL_SELF_CAST_LABEL = "對自己施法";
// In lower case, without spaces, underscores and hyphens.
inline constexpr std::array<std::string_view, 5> AUTO_SPELL_SELF_CAST_ALIAS_KEYS{
    "selfcast", "對自己施法", "selfspell", "castself", "對自己"};

// Fixed points of the game's screen, each given on a base resolution that is scaled to the window.
inline constexpr int AUTO_SPELL_SELF_CAST_X = 638;
inline constexpr int AUTO_SPELL_SELF_CAST_Y = 314;
inline constexpr int AUTO_SPELL_SELF_CAST_BASE_WIDTH = 1280;
inline constexpr int AUTO_SPELL_SELF_CAST_BASE_HEIGHT = 960;
inline constexpr int AUTO_SPELL_SELF_CAST_MOVE_SETTLE_MS = 30;
inline constexpr int AUTO_SPELL_SELF_CAST_HOLD_MS = 80;

inline constexpr int ONE_CLICK_BASE_WIDTH = 1280;
inline constexpr int ONE_CLICK_BASE_HEIGHT = 960;

inline constexpr int LEAVE_PARTY_BASE_WIDTH = 2048;
inline constexpr int LEAVE_PARTY_BASE_HEIGHT = 1536;
inline constexpr int LEAVE_PARTY_STEP_PARTY_SETTINGS_X = 65;
inline constexpr int LEAVE_PARTY_STEP_PARTY_SETTINGS_Y = 185;
inline constexpr int LEAVE_PARTY_STEP_LEAVE_X = 63;
inline constexpr int LEAVE_PARTY_STEP_LEAVE_Y = 186;

// The regions of the game's screen, in the order in which the player picks them.
inline constexpr std::array<std::string_view, 7> SCREEN_INFO_UI_SUBREGION_PICK_ORDER{
    "HPbar", "MPbar", "角色資訊", "聊天對話框", "buff區", "快捷物品區域", "系統功能區域"};
inline constexpr std::string_view SCREEN_INFO_BATTLE_REGION_NAME = "戰鬥區域";
inline constexpr auto SCREEN_INFO_MAIN_REGION_PICK_ORDER = [] {
  std::array<std::string_view, SCREEN_INFO_UI_SUBREGION_PICK_ORDER.size() + 1> order;
  std::ranges::copy(SCREEN_INFO_UI_SUBREGION_PICK_ORDER, order.begin());
  order.back() = SCREEN_INFO_BATTLE_REGION_NAME;
  return order;
}();

// The best line of text found on the screen for a wanted one.
struct OcrTextMatch {
  std::string text;
  double confidence;
  double match_score;
  double final_score;  // candidates are ranked by it
  double center_x;     // in pixels of the searched image
  double center_y;
  bool operator==(const OcrTextMatch&) const = default;
};

enum class OneClickAction {
  Remember,  // click the location's entry and send the remember command
  ClickOnly,
};

struct OneClickMemoryTask {
  int index;  // from 1
  std::string name;
  int x;
  int y;
  bool relative_to_window;  // to the game's client area; otherwise on the screen
  OneClickAction action;
  bool operator==(const OneClickMemoryTask&) const = default;
};

// A point to click before each task that a segment assigns to it.
struct ScrollAnchor {
  int id;
  int x;
  int y;
  bool relative_to_window;
  bool operator==(const ScrollAnchor&) const = default;
};

// The tasks from `start_index` to `end_index`, both included, use the anchor.
struct ScrollSegment {
  int start_index;
  int end_index;
  int anchor_id;
  bool operator==(const ScrollSegment&) const = default;
};

}  // namespace corvane
