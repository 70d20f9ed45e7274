#include "screen/reader/region_reader.h"

#include <algorithm>
#include <cstddef>
#include <exception>
#include <iterator>
#include <utility>

#include "base/text_utils.h"
#include "log/logger.h"
#include "screen/reader/line_merging.h"

namespace corvane {
namespace {

constexpr int SMALLEST_MAX_SIDE = 480;

PixelSize size_of(const Picture& picture) {
  return {picture.width(), picture.height()};
}

bool is_chinese(const OcrLine& line) {
  return std::ranges::any_of(to_code_points(line.text),
                             [](char32_t character) { return character >= 0x4E00 && character <= 0x9FFF; });
}

// What a second engine can't mend: it would have to be surer than the first one. And an engine for Latin
// letters finds some in Chinese characters, too.
std::vector<TextBox> settled_places(const std::vector<OcrLine>& lines) {
  constexpr double SURE = 0.9;
  std::vector<TextBox> places;
  for (const OcrLine& line : lines) {
    if (line.score >= SURE || is_chinese(line)) places.push_back(line.box);
  }
  return places;
}

}  // namespace

RegionReader::RegionReader(TextEngines engines, const Vision& vision, RecognitionSettings settings)
    : engines_(std::move(engines)), vision_(vision), settings_(std::move(settings)) {}

std::vector<OcrLine> RegionReader::read(const RegionJob& job, const std::stop_token& stop) {
  std::vector<OcrLine> lines;
  for (const ScreenRegion& target : job.targets) {
    std::vector<OcrLine> own = read(target, stop);
    if (job.place.region == Region::Ui) {
      for (OcrLine& line : own) line.ui_region = target.name;
    }
    // Side by side, not merged: two bars may well show the same numbers.
    std::ranges::move(own, std::back_inserter(lines));
  }
  return lines;
}

std::vector<OcrLine> RegionReader::read(const ScreenRegion& target, const std::stop_token& stop) {
  if (target.frame.empty()) return {};
  try {
    return recognize(target, stop);
  } catch (const std::exception& error) {
    logging::root.debug("讀取畫面資訊：{} 主區 OCR 執行失敗: {}", target.name, error.what());
    return {};
  }
}

std::vector<OcrLine> RegionReader::recognize(const ScreenRegion& target, const std::stop_token& stop) {
  const Picture frame = vision_.shrink(target.frame, std::max(SMALLEST_MAX_SIDE, target.max_side));
  std::vector<Picture> variants{frame};
  if (settings_.several_variants && target.max_variants > 1) {
    variants = vision_.make_variants(
        frame, {target.max_variants, settings_.upscale_factor, settings_.adaptive_threshold});
  }

  std::vector<std::vector<OcrLine>> readings;
  const auto keep = [&](const std::vector<OcrLine>& read, const Picture& variant) {
    std::vector<OcrLine> lines = lines_on_frame(read, size_of(variant), size_of(target.frame));
    if (target.exclude_rect) lines = lines_outside(std::move(lines), *target.exclude_rect);
    readings.push_back(std::move(lines));
  };
  for (std::size_t i = 0; i < variants.size() && !stop.stop_requested(); ++i) {
    const char* which = "";
    try {
      const std::vector<OcrLine> first = engines_.primary->read(variants[i], stop);
      keep(first, variants[i]);
      which = "secondary ";
      const bool both = i == 0 || settings_.secondary_on_all_variants;
      if (engines_.secondary && both && !stop.stop_requested()) {
        keep(engines_.secondary->read_beside(settled_places(first), variants[i], stop), variants[i]);
      }
    } catch (const std::exception& error) {
      logging::root.debug("讀取畫面資訊：{}OCR variant 失敗: {}", which, error.what());
    }
  }
  if (stop.stop_requested()) return {};  // half a chat isn't what the screen says
  return correct_lines(merge_readings(readings), settings_.corrections);
}

}  // namespace corvane
