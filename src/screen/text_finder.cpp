#include "screen/text_finder.h"

#include <algorithm>
#include <exception>

#include "base/text_utils.h"
#include "base/timed_wait.h"
#include "log/logger.h"

namespace corvane {
namespace {

using std::chrono::steady_clock;

constexpr const char* NOT_FOUND = "送出失敗：找不到目標文字";
constexpr std::size_t LONGEST_COLOUR_CODE = 3;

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

std::string click_text(const WantedText& wanted, const WindowRecord& game, const TextScan& scan,
                       const std::function<Picture(const WindowRecord&)>& take_picture, TextEngine& engine,
                       InputSender& sender, const std::stop_token& stop) {
  if (wanted.text.empty()) return NOT_FOUND;
  if (game.width <= 0 || game.height <= 0) return "送出失敗：遊戲視窗尺寸無效";
  const auto deadline = steady_clock::now() + std::max(scan.timeout, std::chrono::milliseconds(200));
  const auto interval = std::max(scan.interval, std::chrono::milliseconds(50));
  do {
    const Picture picture = take_picture(game);
    std::optional<OcrTextMatch> match;
    try {
      match = find_text(picture, engine, wanted, stop);
    } catch (const std::exception&) {
      logging::root.exception("OCR 辨識失敗");
      return "送出失敗：文字辨識失敗";
    }
    if (match && !stop.stop_requested()) {
      const bool clicked = sender.left_click(static_cast<int>(game.left + match->center_x),
                                             static_cast<int>(game.top + match->center_y), scan.click, stop);
      return clicked ? "已送出" : "送出失敗：高相容輸入模式滑鼠點擊失敗";
    }
  } while (wait_for(stop, interval) && steady_clock::now() < deadline);
  return NOT_FOUND;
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
