#pragma once

#include <array>
#include <string_view>

// The regions of the game's picture that a player marks, under the names that the settings use.
namespace corvane {

// In the order in which they are marked and shown.
inline constexpr std::array<std::string_view, 7> UI_SUBREGION_NAMES{
    "HPbar", "MPbar", "角色資訊", "聊天對話框", "buff區", "快捷物品區域", "系統功能區域"};
// Those that always show a text.
inline constexpr std::array<std::string_view, 2> BAR_NAMES{"HPbar", "MPbar"};
inline constexpr std::string_view BATTLE_REGION_NAME = "戰鬥區域";

}  // namespace corvane
