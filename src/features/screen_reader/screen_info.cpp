#include "features/screen_reader/screen_info.h"

#include <exception>
#include <string>
#include <utility>

#include "log/logger.h"
#include "screen/reader_settings.h"

namespace corvane {

ScreenInfo::ScreenInfo(const ConfigManager& settings, FeatureGuard& guard, ScreenInfoCard& card,
                       PostToUi post, ReaderTools tools)
    : settings_(settings),
      guard_(guard),
      card_(card),
      tools_(std::move(tools)),
      worker_("remember-location-screen-info", std::move(post)) {
  guard.watch(Feature::ScreenReader, worker_);
}

void ScreenInfo::on_ui_start_screen_info(std::optional<double> interval_sec, bool calibrating) {
  if (const auto refusal = guard_.refusal(Feature::ScreenReader)) {
    card_.update_screen_info_status(std::string(*refusal));
    return;
  }
  const auto end = [&card = card_](std::string status) {
    return [&card, status = std::move(status)] {
      card.update_screen_info_status(status);
      card.set_screen_info_running(false);
    };
  };
  ReaderStart start{.calibrating = calibrating};
  try {
    start.interval = reader_interval(settings_, interval_sec);
  } catch (const std::exception&) {
    logging::root.exception("啟動讀取畫面資訊失敗");
    end("啟動失敗")();
    return;
  }
  // First, so that nothing the reader says is overwritten.
  card_.set_screen_info_running(true);
  card_.update_screen_info_status("讀取中");
  worker_.start(
      [this, start, end](std::stop_token stop) -> Worker::EndReport {
        return end(read_screen(settings_, tools_, start, card_, stop));
      },
      end("讀取失敗：執行期間發生例外"));
}

void ScreenInfo::on_ui_stop_screen_info() {
  worker_.request_stop();
  card_.update_screen_info_status(worker_.running() ? "停止中（等待本輪 OCR 結束）" : "已停止");
}

}  // namespace corvane
