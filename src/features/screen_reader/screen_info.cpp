#include "features/screen_reader/screen_info.h"

#include <exception>
#include <memory>
#include <string>
#include <utility>

#include "features/screen_reader/region_tools.h"
#include "log/logger.h"
#include "screen/reader/reader_settings.h"

namespace corvane {

ScreenInfo::ScreenInfo(const FeatureServices& services, ScreenInfoCard& card)
    : ScreenInfo(services, card, reader_tools(services.settings)) {}

ScreenInfo::ScreenInfo(const FeatureServices& services, ScreenInfoCard& card, ReaderTools tools)
    : settings_(services.settings),
      card_(card),
      tools_(std::move(tools)),
      reader_(services,
              {.feature = Feature::ScreenReader,
               .thread_name = "remember-location-screen-info",
               .failure = danger("讀取失敗：執行期間發生例外"),
               .ends_by_escape = false,
               .sends_input = false},
              card),
      region_tool_(services,
                   {.feature = Feature::RegionTools,
                    .thread_name = "remember-location-region-tool",
                    .failure = danger("區域工具執行失敗"),
                    .ends_by_escape = false,
                    .sends_input = false},
                   card) {
  card.bind({.start = [this](double interval_sec, bool calibrating) { start(interval_sec, calibrating); },
             .stop = [this] { stop(); },
             .open = [this](RegionTool tool) { open(tool); }});
}

void ScreenInfo::start(double interval_sec, bool calibrating) {
  if (region_tool_.running()) return;
  ReaderStart start{.calibrating = calibrating};
  try {
    start.interval = reader_interval(settings_, interval_sec);
  } catch (const std::exception&) {
    logging::root.exception("啟動讀取畫面資訊失敗");
    return reader_.refuse(danger("啟動失敗"));
  }
  reader_.start(success("讀取中"), [this, start](const RunStop& stop, const std::shared_ptr<InputSender>&) {
    return read_screen(settings_, tools_, start, card_, stop.token());
  });
}

void ScreenInfo::open(RegionTool tool) {
  if (reader_.running()) return reader_.refuse(muted(refusal_while_reading(tool)));
  region_tool_.start(info(status_while_open(tool)),
                     [this, tool](const RunStop& stop, const std::shared_ptr<InputSender>&) {
                       return use_region_tool(tool, settings_, tools_, card_, stop.token());
                     });
}

void ScreenInfo::stop() {
  if (region_tool_.running()) return region_tool_.stop();
  if (!reader_.running()) return reader_.refuse(muted("已停止"));
  reader_.stop(muted("停止中（等待本輪 OCR 結束）"));
}

}  // namespace corvane
