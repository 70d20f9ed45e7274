#include "features/memory/color_rules.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "base/text_utils.h"

namespace corvane {
namespace {

using Rule = std::pair<std::string_view, std::string_view>;

constexpr std::array<Rule, 7> PREFIX_COLOR_CODE{{
    {"共同-", "fR"},
    {"妖森-", "f2"},
    {"燃柳-", "f2"},
    {"肯特-", "fA"},
    {"古魯丁-", "fD"},
    {"奇岩-", "f3"},
    {"話島-", "f="},
}};

constexpr std::array<Rule, 7> KEYWORD_COLOR_CODE{{
    {"正義神殿", "f4"},
    {"邪惡神殿", "f4"},
    {"沙漠", "fM"},
    {"風木", "fM"},
    {"龍之谷", "f?"},
    {"龍谷", "f?"},
    {"祝福之地", "fD"},
}};

}  // namespace

std::string normalize_one_click_location_name(std::string_view location_name) {
  return trim(location_name);
}

std::string_view resolve_one_click_location_color_code(std::string_view location_name) {
  std::string name = normalize_one_click_location_name(location_name);
  for (const auto& [prefix, code] : PREFIX_COLOR_CODE) {
    if (name.starts_with(prefix)) return code;
  }
  std::erase(name, ' ');
  for (const auto& [keyword, code] : KEYWORD_COLOR_CODE) {
    if (name.find(keyword) != std::string::npos) return code;
  }
  return DEFAULT_LOCATION_COLOR_CODE;
}

std::string compose_remember_command(std::string_view color_code, std::string_view location_name) {
  return fmt::format("{} \\{}{}", REMEMBER_DEFAULT_PREFIX, color_code, location_name);
}

std::string build_one_click_remember_command(std::string_view location_name) {
  return compose_remember_command(resolve_one_click_location_color_code(location_name),
                                  normalize_one_click_location_name(location_name));
}

}  // namespace corvane
