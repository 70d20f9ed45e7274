#pragma once

#include <array>
#include <string_view>

// The colours of the game's chat text, and the locations that players know by their colour.
namespace corvane {

// A text that begins with a backslash and the code is shown in that colour.
struct ChatColor {
  std::string_view code;
  std::string_view name;
  std::string_view hex;
  std::string_view region = {};  // the part of the world that the colour stands for; empty when for none
};

inline constexpr std::array<ChatColor, 41> CHAT_COLORS{{
    {"f1", "深藍", "#00008B"},
    {"f2", "亮綠", "#00FF00", "綠色（妖精森林與燃柳區域）"},
    {"f3", "亮紅", "#FF0000", "紅色（奇岩區域）"},
    {"f4", "紫", "#800080", "紫色（神殿區域）"},
    {"f5", "淺咖紅", "#F08080"},
    {"f6", "深咖紅", "#A52A2A"},
    {"f7", "灰白", "#DCDCDC"},
    {"f8", "暗黑", "#2F2F2F"},
    {"f9", "淡灰", "#C0C0C0"},
    {"f0", "黑", "#000000"},
    {"f=", "亮黃", "#FFD700", "黃色（說話之島區域）"},
    {"f<", "淡粉紅", "#FFC0CB"},
    {"f>", "白", "#FFFFFF"},
    {"f?", "銀灰", "#B0B0B0", "灰色（龍谷區域）"},
    {"f:", "淺藍", "#87CEFA"},
    {"f;", "草綠", "#9ACD32"},
    {"fA", "酒紅", "#800000", "酒紅（肯特區域）"},
    {"fB", "藍紫", "#6A5ACD"},
    {"fC", "桃紅", "#FF69B4"},
    {"fD", "寶藍", "#1E90FF", "寶藍色（古魯丁區域）"},
    {"fE", "橄欖綠", "#6B8E23"},
    {"fF", "油綠", "#2E8B57"},
    {"fG", "炭黑", "#36454F"},
    {"fH", "淺淡白黃", "#FFFACD"},
    {"fI", "暗灰", "#696969"},
    {"fJ", "淺橘", "#FFA07A"},
    {"fK", "淺灰藍", "#B0C4DE"},
    {"fL", "深黑", "#101010"},
    {"fM", "鮮碧綠", "#40E0D0", "銀灰（沙漠/風木區域）"},
    {"fN", "淺藍紫", "#8FA8FF"},
    {"fO", "淺紫", "#9370DB"},
    {"fP", "淡橘", "#FFDAB9"},
    {"fQ", "淺淡橘", "#FFE4B5"},
    {"fR", "土", "#CD853F", "土色（共同區域）"},
    {"fS", "暗綠", "#006400"},
    {"fT", "綠", "#008000"},
    {"fU", "暗藍", "#000080"},
    {"fV", "紫", "#800080"},
    {"fW", "紫紅", "#C71585"},
    {"fY", "紅", "#DC143C"},
    {"fZ", "亮粉紅", "#FF1493"},
}};

// Null for a code that the game doesn't know.
constexpr const ChatColor* find_chat_color(std::string_view code) {
  for (const ChatColor& color : CHAT_COLORS) {
    if (color.code == code) return &color;
  }
  return nullptr;
}

struct ReferenceLocation {
  std::string_view name;
  std::string_view color_code;
};

inline constexpr std::array<ReferenceLocation, 29> REFERENCE_LOCATIONS{{
    {"話島-中央", "f="},       {"話島-北島", "f="},     {"話島-地監入口", "f="},   {"話島-寵物管理", "f="},
    {"話島-東邊", "f="},       {"話島-雜貨商", "f="},   {"話島-魔法商", "f="},     {"古魯丁-地監入口", "fD"},
    {"古魯丁-祝福之地", "fD"}, {"古魯丁-葡萄田", "fD"}, {"古魯丁-遠古戰場", "fD"}, {"古魯丁-雜貨商", "fD"},
    {"古魯丁-食屍地", "fD"},   {"妖森-眠洞入口", "f2"}, {"妖森-高粱田", "f2"},     {"燃柳-村莊", "f2"},
    {"奇岩-地監入口", "f3"},   {"奇岩-武器商", "f3"},   {"奇岩-武防卷商", "f3"},   {"奇岩-獵人銀箭", "f3"},
    {"奇岩-防具商", "f3"},     {"奇岩-雜貨商", "f3"},   {"正義神殿", "f4"},        {"邪惡神殿", "f4"},
    {"沙漠-綠洲", "fM"},       {"沙漠-騎洞入口", "fM"}, {"風木-北邊", "fM"},       {"龍谷-地監入口", "f?"},
    {"龍谷-外圍", "f?"},
}};

}  // namespace corvane
