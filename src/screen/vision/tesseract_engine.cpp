#include "screen/vision/tesseract_engine.h"

#include <omp.h>
#include <tesseract/baseapi.h>

#include <algorithm>
#include <array>
#include <deque>
#include <mutex>
#include <opencv2/imgproc.hpp>
#include <stdexcept>

#include "screen/vision/text_lines.h"

namespace corvane {
namespace {

constexpr const char* LATIN = "eng";
constexpr double SURE = 0.65;  // a reading that needs no further look

struct Reading {
  std::string text;
  double score = 0;
};

void keep_better(Reading& best, Reading other) {
  if (other.score > best.score) best = std::move(other);
}

// Bars and levels, which a model for Latin letters reads better than one for thousands of characters.
bool mostly_latin(const std::string& text) {
  int latin = 0, han = 0;
  for (const char character : text) {
    const auto byte = static_cast<unsigned char>(character);
    if (byte > ' ' && byte < 0x80) ++latin;
    if (byte >= 0xE3) ++han;  // begins a Chinese character
  }
  return han * 6 <= latin;
}

// A model for Latin letters reads "魔力 4826/6494" as "BH) 4826/6494". So the word in front stays as the
// other model read it.
std::string with_chinese_word(const std::string& chinese, const std::string& latin) {
  const auto word_end =
      std::ranges::find_if(chinese, [](char byte) { return static_cast<unsigned char>(byte) < 0x80; });
  const auto gap = latin.find(' ');
  if (word_end == chinese.begin() || gap == std::string::npos) return latin;
  return std::string(chinese.begin(), word_end) + latin.substr(gap);
}

// Between and after Chinese characters stand Chinese marks, whose small strokes are easily taken for others.
void mend_punctuation(std::string& text) {
  const auto is_chinese = [&](std::size_t at) { return static_cast<unsigned char>(text[at]) >= 0x80; };
  for (std::size_t i = 1; i + 1 < text.size(); ++i) {
    if (text[i] == '.' && is_chinese(i - 1) && (is_chinese(i + 1) || text[i + 1] == ' ')) text[i] = ',';
  }
  const std::size_t last = text.size() - 1;
  if (text.size() < 2 || !is_chinese(last - 1)) return;
  if (text[last] == ',' || text[last] == '.' || text[last] == '-') text.replace(last, 1, "。");
}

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

// The library's model for one language.
class Model {
 public:
  explicit Model(const std::string& language) {
    if (api_.Init(nullptr, language.c_str(), tesseract::OEM_LSTM_ONLY) != 0) {
      throw std::runtime_error("language data not found: " + language);
    }
    api_.SetPageSegMode(tesseract::PSM_SINGLE_LINE);
  }

  bool set(const std::string& variable, const std::string& value) {
    return api_.SetVariable(variable.c_str(), value.c_str());
  }

  // The line, enlarged `scale` times: models see a letter differently at another size.
  Reading read(const cv::Mat& ink, double scale) {
    constexpr int BORDER = 10;
    cv::Mat page;
    const double contrast = wanted_contrast(ink);
    ink.convertTo(page, CV_8U, contrast, 255 * (1 - contrast));
    cv::resize(page, page, {}, scale, scale, cv::INTER_LINEAR);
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

 private:
  tesseract::TessBaseAPI api_;
};

class TesseractEngine : public TextEngine {
 public:
  explicit TesseractEngine(const std::string& language) : model_(language) {
    if (language != LATIN) latin_ = std::make_unique<Model>(LATIN);
  }

  bool set(const std::string& variable, const std::string& value) {
    const bool known = model_.set(variable, value);
    return known && (!latin_ || latin_->set(variable, value));
  }

  std::vector<OcrLine> read(const Picture& picture, std::stop_token stop) override {
    const std::lock_guard lock(mutex_);
    if (const auto* known = find_known(picture)) return *known;
    // The library would share a line among four threads, which gains little and takes the game's cores.
    omp_set_max_active_levels(0);
    std::vector<OcrLine> lines;
    for (const TextLinePicture& line : find_text_lines(picture)) {
      Reading reading = read_line(line.ink, stop);
      if (stop.stop_requested()) return lines;
      if (reading.text.empty()) continue;
      const PixelRect& box = line.box;
      lines.push_back({std::move(reading.text),
                       reading.score,
                       {double(box.x), double(box.y), double(box.x + box.width), double(box.y + box.height)},
                       {}});
    }
    known_.push_front({picture.copy(), lines});
    if (known_.size() > MOST_KNOWN) known_.pop_back();
    return lines;
  }

 private:
  struct Known {
    Picture picture;
    std::vector<OcrLine> lines;
  };
  // The parts of the screen that one engine reads in turn.
  static constexpr std::size_t MOST_KNOWN = 16;

  // Most of the screen stands still most of the time: what was read before isn't read again.
  const std::vector<OcrLine>* find_known(const Picture& picture) {
    const auto known = std::find_if(known_.begin(), known_.end(),
                                    [&](const Known& entry) { return entry.picture == picture; });
    if (known == known_.end()) return nullptr;
    std::rotate(known_.begin(), known, known + 1);
    return &known_.front().lines;
  }

  // Looks again until it is sure. Asks for a stop between two looks: the library's own hook isn't called
  // while it reads a line.
  Reading read_line(const cv::Mat& ink, const std::stop_token& stop) {
    Reading best = model_.read(ink, 2);
    if (best.score < SURE && !stop.stop_requested()) keep_better(best, model_.read(ink, 1.5));
    if (latin_ && (best.score < SURE || mostly_latin(best.text))) {
      const std::string chinese = best.text;
      for (const double scale : {2.0, 1.5}) {
        if (stop.stop_requested()) break;
        Reading latin = latin_->read(ink, scale);
        latin.text = with_chinese_word(chinese, latin.text);
        keep_better(best, std::move(latin));
        if (best.score >= SURE) break;
      }
    }
    mend_punctuation(best.text);
    return best;
  }

  std::mutex mutex_;
  Model model_;
  std::unique_ptr<Model> latin_;
  std::deque<Known> known_;  // the latest first
};

}  // namespace

CreatedTextEngine make_text_engine(const TextEngineOptions& options) {
  auto engine = std::make_unique<TesseractEngine>(options.language);
  engine->set("debug_file", options.verbose ? "" : "/dev/null");
  CreatedTextEngine created;
  for (const auto& [name, value] : options.variables) {
    if (!engine->set(name, value)) created.unknown_variables.push_back(name);
  }
  created.engine = std::move(engine);
  return created;
}

}  // namespace corvane
