#include "screen/vision/tesseract_engine.h"

#include <omp.h>

#include <algorithm>
#include <deque>
#include <memory>
#include <mutex>
#include <opencv2/core.hpp>
#include <optional>
#include <utility>

#include "screen/vision/tesseract_model.h"
#include "screen/vision/text_lines.h"

namespace corvane {
namespace {

constexpr const char* LATIN = "eng";
constexpr double SURE = 0.65;  // a reading that needs no further look

constexpr Look FIRST_LOOK{2, 0.5}, SECOND_LOOK{1.5, 0};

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
  return han * 6 <= latin || (han == 1 && latin > 0);
}

// A model for Latin letters reads "魔力 4826/6494" as "BH) 4826/6494". So the word in front stays as the
// other model read it; only a single character may be a misread "HP".
std::string with_chinese_word(const std::string& chinese, const std::string& latin) {
  const auto word_end =
      std::ranges::find_if(chinese, [](char byte) { return static_cast<unsigned char>(byte) < 0x80; });
  const auto gap = latin.find(' ');
  if (word_end - chinese.begin() <= 3 || gap == std::string::npos) return latin;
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

// How many characters, when all are Chinese; otherwise 0.
std::size_t chinese_length(const std::string& text) {
  const bool other =
      std::ranges::any_of(text, [](char byte) { return static_cast<unsigned char>(byte) < 0x80; });
  return other ? 0 : text.size() / 3;
}
bool is_number(const std::string& text) {
  return !text.empty() && std::ranges::all_of(text, [](char digit) { return digit >= '0' && digit <= '9'; });
}

TextBox box_of(const PixelRect& place) {
  return {double(place.x), double(place.y), double(place.x + place.width), double(place.y + place.height)};
}

struct KnownLine {
  TextLinePicture picture;
  std::optional<Reading> reading;  // none until somebody wanted it
};

// Most of the screen stands still most of the time, and a chat moves line by line: what was read before isn't
// read again.
class Memory {
 public:
  // The lines in the picture, from top to bottom. Valid until the next call.
  std::vector<KnownLine>& lines_of(const Picture& picture) {
    const auto known = std::ranges::find(pictures_, picture, &KnownPicture::picture);
    if (known != pictures_.end()) {
      std::rotate(pictures_.begin(), known, known + 1);
      return pictures_.front().lines;
    }
    std::vector<KnownLine> lines;
    for (TextLinePicture& line : find_text_lines(picture)) {
      std::optional<Reading> reading = find(line.ink);
      lines.push_back({std::move(line), std::move(reading)});
    }
    pictures_.push_front({picture.copy(), std::move(lines)});
    if (pictures_.size() > MOST_PICTURES) pictures_.pop_back();
    return pictures_.front().lines;
  }

 private:
  struct KnownPicture {
    Picture picture;
    std::vector<KnownLine> lines;
  };

  std::optional<Reading> find(const cv::Mat& ink) const {
    for (const KnownPicture& picture : pictures_) {
      for (const KnownLine& line : picture.lines) {
        const cv::Mat& known = line.picture.ink;
        if (line.reading && known.size() == ink.size() && cv::norm(known, ink, cv::NORM_INF) == 0) {
          return line.reading;
        }
      }
    }
    return std::nullopt;
  }

  // The parts of the screen that one engine reads in turn.
  static constexpr std::size_t MOST_PICTURES = 16;
  std::deque<KnownPicture> pictures_;  // the latest first
};

class TesseractEngine : public TextEngine {
 public:
  explicit TesseractEngine(const std::string& language) : model_(language) {
    if (language != LATIN) latin_ = std::make_unique<TesseractModel>(LATIN);
  }

  bool set(const std::string& variable, const std::string& value) {
    const bool known = model_.set(variable, value);
    return known && (!latin_ || latin_->set(variable, value));
  }

  std::vector<OcrLine> read(const Picture& picture, std::stop_token stop) override {
    return read_beside({}, picture, std::move(stop));
  }

  std::vector<OcrLine> read_beside(const std::vector<TextBox>& known, const Picture& picture,
                                   std::stop_token stop) override {
    const std::lock_guard lock(mutex_);
    // The library would share a line among four threads, which gains little and takes the game's cores.
    omp_set_max_active_levels(0);
    std::vector<OcrLine> lines;
    for (KnownLine& line : memory_.lines_of(picture)) {
      const TextBox box = box_of(line.picture.box);
      if (std::ranges::any_of(known, [&](const TextBox& other) { return overlap(box, other); })) continue;
      if (!line.reading) {
        Reading reading = recognize(line.picture.ink, stop);
        if (stop.stop_requested()) return lines;
        line.reading = std::move(reading);
      }
      if (!line.reading->text.empty()) lines.push_back({line.reading->text, line.reading->score, box, {}});
    }
    return lines;
  }

 private:
  // Looks again until it is sure. Asks for a stop between two looks: the library's own hook isn't called
  // while it reads a line.
  Reading recognize(const cv::Mat& ink, const std::stop_token& stop) {
    Reading best = model_.read(ink, FIRST_LOOK);
    if (best.score < SURE && !stop.stop_requested()) keep_better(best, model_.read(ink, SECOND_LOOK));
    const std::size_t characters = chinese_length(best.text);
    // One or two digits alone pass for simple characters, "7" for "了" and "77" for "了了".
    if (latin_ && (characters == 1 || characters == 2) && !stop.stop_requested()) {
      Reading latin = latin_->read(ink, FIRST_LOOK);
      const std::size_t digits = is_number(latin.text) ? latin.text.size() : 0;
      if (digits >= characters && digits <= 2 && latin.score > 0.5) return latin;
    }
    // Out of several characters, a model for Latin letters would only make some of its own.
    if (latin_ && characters < 2 && (best.score < SURE || mostly_latin(best.text))) {
      const std::string chinese = best.text;
      for (const Look& look : {FIRST_LOOK, SECOND_LOOK}) {
        if (stop.stop_requested()) break;
        Reading latin = latin_->read(ink, look);
        latin.text = with_chinese_word(chinese, latin.text);
        keep_better(best, std::move(latin));
        if (best.score >= SURE) break;
      }
    }
    mend_punctuation(best.text);
    return best;
  }

  std::mutex mutex_;
  TesseractModel model_;
  std::unique_ptr<TesseractModel> latin_;
  Memory memory_;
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
