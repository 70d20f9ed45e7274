#include "spare/screen/text_finder.h"

#include <algorithm>
#include <exception>

#include "base/text_utils.h"
#include "log/logger.h"

namespace corvane {
namespace {

constexpr const char* NOT_FOUND = "送出失敗：找不到目標文字";
constexpr std::size_t LONGEST_COLOUR_CODE = 3;

struct ReadingFailed {};

bool in_colour_code(char letter) {
  return (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') ||
         (letter >= '0' && letter <= '9') || letter == '=';
}

}  // namespace

std::optional<OcrTextMatch> find_text(const Picture& picture, TextEngine& engine, const WantedText& wanted,
                                      const std::stop_token& stop) {
  return pick_best_match(engine.read(picture, stop), wanted.text, wanted.min_confidence,
                         wanted.min_match_score);
}

std::string click_text(const WantedText& wanted, const WindowRecord& game, const ScreenScan& scan,
                       const TakeGamePicture& take_picture, TextEngine& engine, InputSender& sender,
                       const std::stop_token& stop) {
  if (wanted.text.empty()) return NOT_FOUND;
  const FindPlace find = [&](const Picture& picture) -> std::optional<PicturePlace> {
    try {
      const auto match = find_text(picture, engine, wanted, stop);
      if (!match) return std::nullopt;
      return PicturePlace{match->center_x, match->center_y};
    } catch (const std::exception&) {
      logging::root.exception("OCR 辨識失敗");
      throw ReadingFailed();
    }
  };
  try {
    const ScreenScan at_least{std::max(scan.timeout, std::chrono::milliseconds(200)), scan.interval,
                              scan.click};
    return click_when_found(game, at_least, take_picture, find, sender, stop,
                            {NOT_FOUND, "送出失敗：高相容輸入模式滑鼠點擊失敗"});
  } catch (const ReadingFailed&) {
    return "送出失敗：文字辨識失敗";
  }
}

std::string location_in_command(std::string_view command) {
  const std::string text = trim(command);
  const auto backslash = text.find('\\');
  if (backslash == std::string::npos) return text;
  const std::string tail = trim(std::string_view(text).substr(backslash + 1));
  if (tail.find('\n') != std::string::npos) return tail;
  const auto code_end = std::find_if_not(
      tail.begin(), tail.begin() + std::ptrdiff_t(std::min(tail.size(), LONGEST_COLOUR_CODE)),
      in_colour_code);
  const std::string name = trim(std::string_view(tail).substr(std::size_t(code_end - tail.begin())));
  return name.empty() ? tail : name;
}

}  // namespace corvane
