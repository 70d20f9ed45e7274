#include "spare/screen/screen_scan.h"

#include <algorithm>

#include "base/timed_wait.h"

namespace corvane {

std::string click_when_found(const WindowRecord& game, const ScreenScan& scan,
                             const TakeGamePicture& take_picture, const FindPlace& find, InputSender& sender,
                             const std::stop_token& stop, const ScanFailures& failures) {
  using std::chrono::steady_clock;
  if (game.width <= 0 || game.height <= 0) return "送出失敗：遊戲視窗尺寸無效";
  const auto deadline = steady_clock::now() + scan.timeout;
  const auto interval = std::max(scan.interval, std::chrono::milliseconds(50));
  do {
    const auto place = find(take_picture(game));
    if (place && !stop.stop_requested()) {
      const auto clicked = sender.left_click(static_cast<int>(game.left + place->x),
                                             static_cast<int>(game.top + place->y), scan.click, stop);
      return clicked == SendResult::Ok ? "已送出" : failures.click_failed;
    }
  } while (wait_for(stop, interval) && steady_clock::now() < deadline);
  return failures.not_found;
}

}  // namespace corvane
