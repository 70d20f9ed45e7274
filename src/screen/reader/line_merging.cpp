#include "screen/reader/line_merging.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

#include "base/text_utils.h"

namespace corvane {
namespace {

struct Candidate {
  const OcrLine* line;
  std::string text;
  std::size_t reading;
  std::size_t order;
};

double area(const TextBox& box) {
  return std::max(0.0, box.right - box.left) * std::max(0.0, box.bottom - box.top);
}

TextBox common_part(const TextBox& one, const TextBox& other) {
  return {std::max(one.left, other.left), std::max(one.top, other.top), std::min(one.right, other.right),
          std::min(one.bottom, other.bottom)};
}

// Neighbouring lines of a chat overlap a little, and a word overlaps its line; two readings of one line lie
// nearly on top of each other.
bool same_place(const Candidate& one, const Candidate& other) {
  const TextBox& box = one.line->box;
  const TextBox& other_box = other.line->box;
  return one.reading != other.reading &&
         area(common_part(box, other_box)) > std::max(area(box), area(other_box)) / 2;
}

}  // namespace

std::vector<OcrLine> lines_on_frame(std::vector<OcrLine> lines, PixelSize read, PixelSize frame) {
  if (!read.known() || !frame.known()) return lines;
  const double across = double(frame.width) / read.width;
  const double down = double(frame.height) / read.height;
  for (OcrLine& line : lines) {
    const TextBox& box = line.box;
    line.box = {box.left * across, box.top * down, box.right * across, box.bottom * down};
  }
  return lines;
}

std::vector<OcrLine> lines_outside(std::vector<OcrLine> lines, const PixelRect& area) {
  const TextBox closed{double(area.x), double(area.y), double(area.x) + area.width,
                       double(area.y) + area.height};
  std::erase_if(lines, [&](const OcrLine& line) { return overlap(line.box, closed); });
  return lines;
}

std::vector<OcrLine> merge_readings(const std::vector<std::vector<OcrLine>>& readings) {
  std::vector<Candidate> candidates;
  for (std::size_t reading = 0; reading < readings.size(); ++reading) {
    for (const OcrLine& line : readings[reading]) {
      std::string text = trim(line.text);
      if (!text.empty()) candidates.push_back({&line, std::move(text), reading, candidates.size()});
    }
  }
  std::ranges::stable_sort(candidates, std::ranges::greater(),
                           [](const auto& item) { return item.line->score; });

  std::vector<Candidate> kept;
  for (Candidate& candidate : candidates) {
    const auto better = std::ranges::find_if(kept, [&](const Candidate& other) {
      return other.text == candidate.text || same_place(other, candidate);
    });
    if (better == kept.end()) {
      kept.push_back(std::move(candidate));
    } else {
      better->order = std::min(better->order, candidate.order);
    }
  }
  std::ranges::sort(kept, {}, &Candidate::order);

  std::vector<OcrLine> merged;
  for (const Candidate& candidate : kept) merged.push_back(*candidate.line);
  return merged;
}

}  // namespace corvane
