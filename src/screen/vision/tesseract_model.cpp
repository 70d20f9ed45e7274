#include "screen/vision/tesseract_model.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <opencv2/imgproc.hpp>
#include <stdexcept>

namespace corvane {
namespace {

// Letters with thin soft strokes are nowhere quite black; this makes a twelfth of the line so.
double wanted_contrast(const cv::Mat& ink) {
  std::array<int, 256> count{};  // by darkness
  for (int y = 0; y < ink.rows; ++y) {
    for (int x = 0; x < ink.cols; ++x) ++count[std::size_t(255 - ink.at<std::uint8_t>(y, x))];
  }
  auto wanted = std::ptrdiff_t(ink.total() / 12);
  std::size_t darkness = 255;
  while (darkness > 1 && (wanted -= count[darkness]) > 0) --darkness;
  return 1.1 * 255 / double(darkness);
}

}  // namespace

TesseractModel::TesseractModel(const std::string& language) {
  if (api_.Init(nullptr, language.c_str(), tesseract::OEM_LSTM_ONLY) != 0) {
    throw std::runtime_error("language data not found: " + language);
  }
  api_.SetPageSegMode(tesseract::PSM_SINGLE_LINE);
}

bool TesseractModel::set(const std::string& variable, const std::string& value) {
  return api_.SetVariable(variable.c_str(), value.c_str());
}

Reading TesseractModel::read(const cv::Mat& ink, const Look& look) {
  constexpr int BORDER = 10;
  cv::Mat page;
  const double contrast = wanted_contrast(ink);
  ink.convertTo(page, CV_8U, contrast, 255 * (1 - contrast));
  cv::resize(page, page, {}, look.scale, look.scale, cv::INTER_LINEAR);
  if (look.softness > 0) cv::GaussianBlur(page, page, {}, look.softness);
  cv::copyMakeBorder(page, page, BORDER, BORDER, BORDER, BORDER, cv::BORDER_CONSTANT, cv::Scalar(255));
  api_.SetImage(page.data, page.cols, page.rows, 1, int(page.step));
  api_.SetSourceResolution(150);
  const std::unique_ptr<char[]> raw(api_.GetUTF8Text());
  if (!raw) throw std::runtime_error("text recognition failed");
  std::string text = raw.get();
  text.erase(text.find_last_not_of(" \n") + 1);
  text.erase(0, text.find_first_not_of(" \n"));
  if (text.empty()) return {};
  return {std::move(text), std::clamp(api_.MeanTextConf() / 100.0, 0.0, 1.0)};
}

}  // namespace corvane
