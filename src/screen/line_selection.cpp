#include "screen/line_selection.h"

#include <algorithm>
#include <set>
#include <utility>

#include "base/text_utils.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

bool is_mixed_text(const std::string& text) {
  constexpr std::string_view SYMBOLS = "!#%()*+,-./:<=>?@[\\]_{|}";
  const auto counts = [&](char byte) {
    return (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') || (byte >= 'a' && byte <= 'z') ||
           SYMBOLS.find(byte) != std::string_view::npos;
  };
  return text_length(text) >= 2 && std::ranges::any_of(text, counts);
}

bool passes(double score, const std::string& text, const LineFilter& filter) {
  if (score >= filter.min_score) return true;
  return filter.relaxed_min_score && score >= *filter.relaxed_min_score && is_mixed_text(text);
}

}  // namespace

ReadMode read_mode(const ConfigValue& setting) {
  return to_lower(read_entry(setting)) == "motion_best" ? ReadMode::BestLine : ReadMode::AllText;
}

std::vector<OcrLine> select_lines(const std::vector<OcrLine>& lines, const LineFilter& filter) {
  const std::size_t limit = std::max<std::size_t>(1, filter.max_lines);
  std::vector<OcrLine> selected;
  std::set<std::string> seen;
  for (const OcrLine& line : lines) {
    if (selected.size() == limit) break;
    const std::string text = trim(line.text);
    if (text.empty() || !passes(line.score, text, filter)) continue;
    if (seen.insert(text).second) selected.push_back(line);
  }
  return selected;
}

std::string join_texts(const std::vector<OcrLine>& lines, std::string_view joiner) {
  std::string joined;
  for (const OcrLine& line : lines) {
    const std::string text = trim(line.text);
    if (text.empty()) continue;
    if (!joined.empty()) joined += joiner;
    joined += text;
  }
  return joined;
}

double mean_score(const std::vector<OcrLine>& lines) {
  double sum = 0;
  for (const OcrLine& line : lines) sum += line.score;
  return lines.empty() ? 0 : sum / static_cast<double>(lines.size());
}

std::vector<std::string> read_keywords(const ConfigValue& setting) {
  const auto* items = setting.as<ConfigSequence>();
  std::vector<std::string> keywords;
  for (const ConfigValue& item : items ? *items : ConfigSequence{setting}) {
    if (std::string keyword = to_lower(read_entry(item)); !keyword.empty())
      keywords.push_back(std::move(keyword));
  }
  return keywords;
}

std::optional<OcrLine> pick_line(const std::vector<OcrLine>& lines, const std::vector<std::string>& keywords,
                                 double min_score) {
  const OcrLine* best = nullptr;
  std::pair<std::ptrdiff_t, double> best_rank;
  for (const OcrLine& line : lines) {
    if (line.score < min_score || trim(line.text).empty()) continue;
    const std::string text = to_lower(line.text);
    const auto hits = std::ranges::count_if(
        keywords, [&](const auto& keyword) { return text.find(keyword) != std::string::npos; });
    const std::pair rank{hits, line.score};
    if (best && rank <= best_rank) continue;
    best = &line;
    best_rank = rank;
  }
  return best ? std::optional(*best) : std::nullopt;
}

}  // namespace corvane
