#include "screen/reader/display_texts.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text_utils.h"

namespace corvane {
namespace {

// Also 0 for what is no number.
double not_negative(double value) {
  return value > 0 ? value : 0;
}

}  // namespace

std::string in_sections(const RegionTexts& texts) {
  const std::string ui = trim(texts.ui);
  const std::string battle = trim(texts.battle);
  std::string sections;
  if (!ui.empty()) sections = "【UI】\n" + ui;
  if (!ui.empty() && !battle.empty()) sections += "\n\n";
  if (!battle.empty()) sections += "【BATTLE】\n" + battle;
  return sections;
}

RegionTexts or_dashes(const RegionTexts& texts) {
  const auto shown = [](const std::string& text) {
    std::string trimmed = trim(text);
    return trimmed.empty() ? "-" : trimmed;
  };
  return {shown(texts.ui), shown(texts.battle)};
}

std::string cut_preview(std::string_view text, std::size_t max_length) {
  const std::size_t limit = std::max<std::size_t>(16, max_length);
  const std::u32string characters = to_code_points(text);
  if (characters.size() <= limit) return std::string(text);
  return from_code_points(std::u32string_view(characters).substr(0, limit)) + "...";
}

std::string describe_times(const ReadingTimes& times) {
  return fmt::format("cap={:.1f}ms, ui={:.1f}ms, battle={:.1f}ms, q={}", not_negative(times.capture_ms),
                     not_negative(times.ui_ms), not_negative(times.battle_ms), times.waiting_jobs);
}

std::string times_suffix(const ReadingTimes& times) {
  return fmt::format(" | perf({})", describe_times(times));
}

}  // namespace corvane
