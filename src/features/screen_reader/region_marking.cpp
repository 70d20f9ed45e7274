#include "features/screen_reader/region_marking.h"

#include <fmt/format.h>

#include <chrono>
#include <cstddef>
#include <utility>
#include <vector>

#include "screen/reader/calibration.h"
#include "screen/regions/region_frames.h"
#include "screen/regions/region_names.h"
#include "screen/regions/region_picks.h"

namespace corvane {
namespace {

PixelSize size_of(const Picture& picture) {
  return {picture.width(), picture.height()};
}

bool is_marked(const PixelRect& rect) {
  return rect.width > 0 && rect.height > 0;
}

PixelRect mark_one(const Picture& picture, std::string title, RegionWindows& windows,
                   const std::stop_token& stop) {
  const std::vector<PixelRect> marks = windows.mark(picture, {std::move(title)}, stop);
  return marks.empty() ? PixelRect{} : marks.front();
}

Status store(ConfigManager& settings, const SettingUpdates& updates, std::string status) {
  return info(settings.store(updates) ? status : status + "（僅本次有效）");
}

std::string default_region_name() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return fmt::format("custom_{}", std::chrono::duration_cast<std::chrono::seconds>(now).count());
}

}  // namespace

Status mark_ui_region(const Picture& picture, ConfigManager& settings, ScreenInfoCard& card,
                      const std::stop_token& stop) {
  const PixelRect rect = mark_one(picture, "Select UI Region (Enter=Confirm / Esc=Cancel)", card, stop);
  if (!is_marked(rect)) return info("已取消框選 UI 區");
  const PixelSize size = size_of(picture);
  Status status = store(settings, store_ui_region(rect, size), "已更新 UI 區，請按開始讀取驗證");
  card.show_text(calibration_text(calibration_lines(size, {{"ui", rect}}), "", 120));
  return status;
}

Status mark_main_regions(const Picture& picture, ConfigManager& settings, RegionWindows& windows,
                         const std::stop_token& stop) {
  std::vector<RegionPick> picks;
  for (const std::string_view name : UI_SUBREGION_NAMES) picks.push_back({std::string(name), {}});
  picks.push_back({std::string(BATTLE_REGION_NAME), {}});
  std::vector<std::string> titles;
  for (const RegionPick& pick : picks) {
    titles.push_back(fmt::format("Select Main Region: {} (Enter=Confirm / Esc=Skip)", pick.name));
  }
  const std::vector<PixelRect> marks = windows.mark(picture, titles, stop);
  for (std::size_t i = 0; i < marks.size(); ++i) picks[i].rect = marks[i];

  const MainRegionPicks stored = store_main_regions(picks, size_of(picture));
  if (stored.settings.empty()) return info("已取消框選主區（至少要框到 1 個 UI 主區）");
  return store(settings, stored.settings,
               fmt::format("已更新主區：UI {} 個，戰鬥區={}；請按開始讀取驗證", stored.ui_regions,
                           stored.battle ? "已設定" : "未設定"));
}

Status mark_custom_region(const Picture& picture, ConfigManager& settings, RegionWindows& windows,
                          const std::stop_token& stop) {
  const auto ui = find_regions(picture, read_region_layout(settings)).ui;
  if (!ui) return danger("框選自訂主區失敗：找不到 UI 區，請先框選 UI 區");
  PixelRect rect =
      mark_one(ui->frame, "Select Custom UI Subregion (Enter=Confirm / Esc=Cancel)", windows, stop);
  if (!is_marked(rect)) return info("已取消框選自訂主區");
  rect.x += ui->rect.x;
  rect.y += ui->rect.y;
  const std::string name = clean_subregion_name(windows.ask_region_name(stop), default_region_name());

  const ConfigValue stored = settings.get("screen_info.ocr.regions.ui.subregions", {});
  const auto* subregions = stored.as<ConfigSequence>();
  return store(
      settings,
      {{"screen_info.ocr.regions.ui.subregions_enabled", true},
       {"screen_info.ocr.regions.ui.subregions",
        store_subregion(subregions ? *subregions : ConfigSequence(), name, rect, size_of(picture))}},
      fmt::format("已新增/更新自訂主區：{} ({},{},{},{})", name, rect.x, rect.y, rect.width, rect.height));
}

}  // namespace corvane
