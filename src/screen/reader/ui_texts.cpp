#include "screen/reader/ui_texts.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "screen/regions/region_names.h"

namespace corvane {
namespace {

std::vector<std::pair<std::string, std::string>> in_order(const UiTexts& texts) {
  std::vector<std::pair<std::string, std::string>> ordered(texts.begin(), texts.end());
  std::ranges::stable_sort(ordered, {}, [](const auto& entry) {
    return std::ranges::find(UI_SUBREGION_NAMES, entry.first) - UI_SUBREGION_NAMES.begin();
  });
  return ordered;
}

}  // namespace

UiTexts texts_by_subregion(const std::vector<OcrLine>& lines, const LineFilter& filter) {
  std::map<std::string, std::vector<OcrLine>> subregions;
  for (const OcrLine& line : lines) {
    if (!line.ui_region.empty()) subregions[line.ui_region].push_back(line);
  }
  UiTexts texts;
  for (const auto& [name, its_lines] : subregions) {
    std::string text = join_texts(select_lines(its_lines, filter), " / ");
    if (!text.empty()) texts.emplace(name, std::move(text));
  }
  return texts;
}

void update_texts(UiTexts& known, const UiTexts& read) {
  for (const auto& [name, text] : read) known.insert_or_assign(name, text);
}

std::string ui_summary(const UiTexts& texts) {
  std::vector<std::string> entries;
  for (const auto& [name, text] : in_order(texts)) entries.push_back(name + "=" + text);
  return entries.empty() ? "-" : fmt::format("{}", fmt::join(entries, " | "));
}

std::string ui_text(const UiTexts& texts) {
  std::vector<std::string> entries;
  for (const auto& [name, text] : in_order(texts)) entries.push_back(text);
  return fmt::format("{}", fmt::join(entries, " | "));
}

}  // namespace corvane
