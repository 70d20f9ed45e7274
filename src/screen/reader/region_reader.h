#pragma once

#include <memory>
#include <stop_token>
#include <vector>

#include "screen/reader/reader_settings.h"
#include "screen/reader/region_jobs.h"
#include "screen/text_engine.h"
#include "screen/vision.h"

namespace corvane {

// The engines of one thread.
struct TextEngines {
  std::unique_ptr<TextEngine> primary;
  std::unique_ptr<TextEngine> secondary;  // may be missing
};

// Reads parts of the game's picture: prepares them, asks both engines and makes one reading of their
// answers. Used by one thread. An engine that fails is logged, and its lines are missing. What a stop cuts
// short has no lines.
class RegionReader {
 public:
  // `vision` has to outlive this.
  RegionReader(TextEngines engines, const Vision& vision, RecognitionSettings settings);

  // All targets of a job; what the UI shows is tagged with its target's name.
  std::vector<OcrLine> read(const RegionJob& job, const std::stop_token& stop);
  std::vector<OcrLine> read(const ScreenRegion& target, const std::stop_token& stop);

 private:
  std::vector<OcrLine> recognize(const ScreenRegion& target, const std::stop_token& stop);

  TextEngines engines_;
  const Vision& vision_;
  const RecognitionSettings settings_;
};

}  // namespace corvane
