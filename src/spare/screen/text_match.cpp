#include "spare/screen/text_match.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cstddef>
#include <map>
#include <set>
#include <span>

#include "base/text_utils.h"

namespace corvane {
namespace {

// The share of two texts that stands in both in the same order (Ratcliff and Obershelp): the longest common
// run, then the same to the left and to the right of it.
class Similarity {
 public:
  Similarity(std::u32string_view target, std::u32string_view candidate) : a_(target), b_(candidate) {
    for (std::size_t i = 0; i < b_.size(); ++i) places_[b_[i]].push_back(i);
    // In a long text, a character that stands everywhere tells nothing: no run begins with it.
    if (b_.size() >= 200) {
      std::erase_if(places_, [&](const auto& entry) { return entry.second.size() > b_.size() / 100 + 1; });
    }
  }

  double ratio() const {
    return 2.0 * double(common({0, a_.size(), 0, b_.size()})) / double(a_.size() + b_.size());
  }

 private:
  struct Part {
    std::size_t a, a_end, b, b_end;
  };
  struct Run {
    std::size_t a, b, length;
  };

  std::size_t common(const Part& part) const {
    if (part.a == part.a_end || part.b == part.b_end) return 0;
    const Run run = longest(part);
    if (run.length == 0) return 0;
    return run.length + common({part.a, run.a, part.b, run.b}) +
           common({run.a + run.length, part.a_end, run.b + run.length, part.b_end});
  }

  Run longest(const Part& part) const {
    Run best{part.a, part.b, 0};
    std::map<std::size_t, std::size_t> before;  // how long the run is that ends at a place of b
    for (std::size_t i = part.a; i < part.a_end; ++i) {
      std::map<std::size_t, std::size_t> now;
      if (const auto places = places_.find(a_[i]); places != places_.end()) {
        for (const std::size_t j : places->second) {
          if (j < part.b || j >= part.b_end) continue;
          const auto previous = j > 0 ? before.find(j - 1) : before.end();
          const std::size_t length = now[j] = (previous == before.end() ? 0 : previous->second) + 1;
          if (length > best.length) best = {i + 1 - length, j + 1 - length, length};
        }
      }
      before = std::move(now);
    }
    while (best.a > part.a && best.b > part.b && a_[best.a - 1] == b_[best.b - 1]) {
      --best.a, --best.b, ++best.length;
    }
    while (best.a + best.length < part.a_end && best.b + best.length < part.b_end &&
           a_[best.a + best.length] == b_[best.b + best.length]) {
      ++best.length;
    }
    return best;
  }

  std::u32string_view a_, b_;
  std::map<char32_t, std::vector<std::size_t>> places_;  // of b
};

}  // namespace

std::string comparable_text(std::string_view text) {
  std::u32string characters = to_code_points(to_lower(text));
  std::erase_if(characters, [](char32_t character) {
    const auto code_point = static_cast<UChar32>(character);
    return !u_isalpha(code_point) && u_getNumericValue(code_point) == U_NO_NUMERIC_VALUE;
  });
  return from_code_points(characters);
}

double text_match_score(std::string_view target, std::string_view candidate) {
  if (target.empty() || candidate.empty()) return 0;
  if (candidate.find(target) != std::string_view::npos) return 1;
  const std::u32string wanted = to_code_points(target), found = to_code_points(candidate);
  if (target.find(candidate) != std::string_view::npos) {
    return 0.92 * (double(found.size()) / double(wanted.size()));
  }
  return Similarity(wanted, found).ratio();
}

std::optional<OcrTextMatch> pick_best_match(const std::vector<OcrLine>& lines, std::string_view target,
                                            double min_confidence, double min_match_score) {
  const std::string wanted = comparable_text(target);
  if (wanted.empty()) return std::nullopt;
  std::optional<OcrTextMatch> best;
  for (const OcrLine& line : lines) {
    if (line.score < min_confidence) continue;
    const double match = text_match_score(wanted, comparable_text(line.text));
    if (match < min_match_score) continue;
    const double final_score = match * 0.75 + line.score * 0.25;
    if (best && final_score <= best->final_score) continue;
    best = OcrTextMatch{line.text,
                        line.score,
                        match,
                        final_score,
                        (line.box.left + line.box.right) / 2,
                        (line.box.top + line.box.bottom) / 2};
  }
  return best;
}

std::vector<OcrLine> lines_not_in_ui(std::vector<OcrLine> battle_lines,
                                     const std::vector<OcrLine>& ui_lines) {
  std::set<std::string> ui_texts;
  for (const OcrLine& line : ui_lines) ui_texts.insert(comparable_text(line.text));
  std::erase_if(battle_lines, [&](const OcrLine& line) {
    const std::string text = comparable_text(line.text);
    return !text.empty() && ui_texts.contains(text);
  });
  return battle_lines;
}

}  // namespace corvane
