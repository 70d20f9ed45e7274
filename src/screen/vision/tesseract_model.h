#pragma once

#include <tesseract/baseapi.h>

#include <opencv2/core.hpp>
#include <string>

namespace corvane {

// What a model makes of a line.
struct Reading {
  std::string text;
  double score = 0;  // 0 to 1
};

// How a line is handed to the model. It sees a letter differently each time.
struct Look {
  double scale;
  double softness;  // of the letters' edges, in pixels
};

// The library's model for one language.
class TesseractModel {
 public:
  // Throws std::runtime_error when the language's data is missing.
  explicit TesseractModel(const std::string& language);

  bool set(const std::string& variable, const std::string& value);
  // `ink`: black letters on white.
  Reading read(const cv::Mat& ink, const Look& look);

 private:
  tesseract::TessBaseAPI api_;
};

}  // namespace corvane
