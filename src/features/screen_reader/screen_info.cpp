#include "features/screen_reader/screen_info.h"

#include <exception>
#include <string>
#include <utility>

#include "log/logger.h"
#include "screen/reader_settings.h"

namespace corvane {

ScreenInfo::ScreenInfo(const FeatureServices& services, ScreenInfoCard& card)
    : ScreenInfo(services, card, reader_tools(services.settings)) {}

ScreenInfo::ScreenInfo(const FeatureServices& services, ScreenInfoCard& card, ReaderTools tools)
    : settings_(services.settings),
      guard_(services.guard),
      card_(card),
      tools_(std::move(tools)),
      worker_("remember-location-screen-info", poster(services.window)) {
  guard_.watch(Feature::ScreenReader, worker_);
  card.bind({.start = [this](std::optional<double> interval_sec,
                             bool calibrating) { start(interval_sec, calibrating); },
             .stop = [this] { stop(); }});
}

void ScreenInfo::start(std::optional<double> interval_sec, bool calibrating) {
  if (const auto refusal = guard_.refusal(Feature::ScreenReader)) {
    return card_.show({std::string(*refusal), worker_.running()});
  }
  ReaderStart start{.calibrating = calibrating};
  try {
    start.interval = reader_interval(settings_, interval_sec);
  } catch (const std::exception&) {
    logging::root.exception("啟動讀取畫面資訊失敗");
    return card_.show({"啟動失敗"});
  }
  // Before the reader has anything to say.
  card_.show({"讀取中", true});
  worker_.start(
      [this, start](const std::stop_token& stop) -> Worker::EndReport {
        return [&card = card_, status = read_screen(settings_, tools_, start, card_, stop)] {
          card.show({status});
        };
      },
      [&card = card_] { card.show({"讀取失敗：執行期間發生例外"}); });
}

void ScreenInfo::stop() {
  if (!worker_.running()) return card_.show({"已停止"});
  card_.show({"停止中（等待本輪 OCR 結束）", true});
  worker_.request_stop();
}

}  // namespace corvane
