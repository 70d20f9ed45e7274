#include "screen/reader/reader_engines.h"

#include <algorithm>
#include <chrono>
#include <utility>
#include <vector>

#include "log/logger.h"
#include "screen/regions/region_frames.h"

namespace corvane {
namespace {

constexpr int BLACK_WIDTH = 1280;
constexpr int BLACK_HEIGHT = 960;

std::optional<TextEngines> make_battle_engines(const ReaderSettings& settings, const OpenEngine& open,
                                               const std::stop_token& stop) {
  OpenedTextEngine primary = open({});
  if (!primary.engine) {
    logging::root.warning("讀取畫面資訊：battle OCR reader 初始化失敗，回退單執行緒（{}）",
                          describe_engine_failure(primary.error));
    return std::nullopt;
  }
  TextEngines engines{std::move(primary.engine), nullptr};
  if (settings.secondary_engine && !stop.stop_requested()) {
    OpenedTextEngine secondary = open(*settings.secondary_engine);
    if (!secondary.engine) {
      logging::root.warning(
          "讀取畫面資訊：battle secondary OCR reader 初始化失敗，battle 將只跑主 reader（{}）",
          describe_engine_failure(secondary.error));
    }
    engines.secondary = std::move(secondary.engine);
  }
  logging::root.info("讀取畫面資訊：啟用 UI/BATTLE 雙執行緒 OCR（pipeline queue, ui_mode={}）",
                     UI_SCHEDULE_MODE);
  return engines;
}

std::unique_ptr<TextEngine> make_secondary_engine(const RecognitionOverrides& names, const OpenEngine& open) {
  OpenedTextEngine secondary = open(names);
  if (secondary.engine) {
    const auto shown = [](const std::optional<std::string>& name, const char* fallback) {
      return name && !name->empty() ? *name : std::string(fallback);
    };
    logging::root.info("讀取畫面資訊：啟用次要 OCR reader lang={} model={} version={}",
                       shown(names.language, "en"), shown(names.model, "mobile"),
                       shown(names.version, "default"));
  } else {
    logging::root.warning("screen_info secondary OCR init failed: {}", secondary.error);
  }
  return std::move(secondary.engine);
}

}  // namespace

FurtherEngines make_further_engines(const ReaderSettings& settings, const OpenEngine& open,
                                    const std::stop_token& stop) {
  FurtherEngines engines;
  if (settings.secondary_engine && !stop.stop_requested()) {
    engines.secondary = make_secondary_engine(*settings.secondary_engine, open);
  }
  const bool parallel = settings.parallel && settings.separate_regions && settings.mode == ReadMode::AllText;
  if (parallel && !stop.stop_requested()) engines.battle = make_battle_engines(settings, open, stop);
  return engines;
}

void warm_up(RegionReader& reader, const ReaderSettings& settings, const ReaderClock& clock,
             const std::stop_token& stop) {
  if (!settings.warm_up.enabled || stop.stop_requested()) return;
  const Picture black(BLACK_WIDTH, BLACK_HEIGHT, 3);
  const FrameRegions regions = find_regions(black, settings.layout);
  if (!regions.ui) return;
  const std::vector<ScreenRegion> targets = find_ui_targets(black, *regions.ui, settings.layout);

  const auto start = clock.now();
  int readings = 0;
  for (int round = 0; round < settings.warm_up.ui_runs; ++round) {
    for (const ScreenRegion& target : targets) {
      if (stop.stop_requested() || clock.now() - start >= settings.warm_up.timeout) break;
      reader.read(target, stop);
      ++readings;
    }
  }
  const std::chrono::duration<double, std::milli> took = clock.now() - start;
  logging::root.info("讀取畫面資訊：UI OCR 預熱完成 runs={} elapsed={:.1f}ms (targets={})", readings,
                     std::max(0.0, took.count()), targets.size());
}

}  // namespace corvane
