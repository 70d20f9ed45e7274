#include "features/screen_reader/region_tools.h"

#include <exception>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "features/screen_reader/region_marking.h"
#include "features/screen_reader/region_preview_run.h"
#include "log/logger.h"

namespace corvane {
namespace {

struct ToolTexts {
  std::string_view refusal;
  std::string_view open;
  std::string_view no_picture;  // followed by the reason
  std::string_view log_name;
  std::string_view failure;
};

const ToolTexts& texts_of(RegionTool tool) {
  static constexpr ToolTexts UI{"請先停止讀取，再框選 UI 區", "框選 UI 區中", "框選失敗", "框選 UI 區",
                                "框選 UI 區失敗"};
  static constexpr ToolTexts MAIN{"請先停止讀取，再框選 UI 主區", "框選主區中", "框選主區失敗",
                                  "框選 UI 主區", "框選 UI 主區失敗"};
  static constexpr ToolTexts CUSTOM{"請先停止讀取，再框選自訂主區", "框選自訂主區中", "框選自訂主區失敗",
                                    "框選 UI 自訂主區", "框選自訂 UI 主區失敗"};
  static constexpr ToolTexts PREVIEW{"請先停止讀取，再開啟區域預覽", "區域預覽中", "區域預覽失敗", "區域預覽",
                                     "區域預覽失敗"};
  switch (tool) {
    case RegionTool::MarkUi:
      return UI;
    case RegionTool::MarkMainRegions:
      return MAIN;
    case RegionTool::MarkCustomRegion:
      return CUSTOM;
    case RegionTool::Preview:
      break;
  }
  return PREVIEW;
}

// The desktop needs a moment to draw the game in front.
Seconds drawing_time(RegionTool tool) {
  return Seconds(tool == RegionTool::Preview ? 0.1 : 0.12);
}

struct GamePicture {
  Picture picture;
  std::string_view why_none = {};
};

GamePicture take_picture(RegionTool tool, const ReaderTools& tools, const std::stop_token& stop) {
  constexpr std::string_view NOT_TAKEN = "擷取遊戲視窗失敗";
  try {
    const DesktopView desktop = tools.open_desktop();
    const std::optional<WindowRecord> found = desktop.find_game_window();
    if (!found) return {{}, "找不到遊戲視窗"};
    if (found->width <= 0 || found->height <= 0) return {{}, "遊戲視窗大小無效"};
    // Even when it stays behind another window: the player sees on the picture what is in the way.
    desktop.bring_to_front(*found, stop);
    if (!tools.clock.wait(stop, drawing_time(tool))) return {};
    // A minimised window has come back elsewhere.
    const std::optional<WindowRecord> game = desktop.measure_again(*found);
    if (!game) return {{}, "找不到遊戲視窗"};
    Picture picture = desktop.take_game_picture(*game);
    if (picture.empty()) throw std::runtime_error("the game is off the screen");
    return {std::move(picture)};
  } catch (const std::exception&) {
    logging::root.exception("{}：{}", texts_of(tool).log_name, NOT_TAKEN);
    return {{}, NOT_TAKEN};
  }
}

}  // namespace

std::string refusal_while_reading(RegionTool tool) {
  return std::string(texts_of(tool).refusal);
}

std::string status_while_open(RegionTool tool) {
  return std::string(texts_of(tool).open);
}

Status use_region_tool(RegionTool tool, ConfigManager& settings, const ReaderTools& tools,
                       ScreenInfoCard& card, const std::stop_token& stop) {
  const ToolTexts& texts = texts_of(tool);
  try {
    const auto [picture, why_none] = take_picture(tool, tools, stop);
    if (stop.stop_requested()) return muted("已停止");
    if (picture.empty()) return danger(std::string(texts.no_picture).append("：").append(why_none));
    switch (tool) {
      case RegionTool::MarkUi:
        return mark_ui_region(picture, settings, card, stop);
      case RegionTool::MarkMainRegions:
        return mark_main_regions(picture, settings, card, stop);
      case RegionTool::MarkCustomRegion:
        return mark_custom_region(picture, settings, card, stop);
      case RegionTool::Preview:
        return show_region_preview(picture, settings, tools.open_engine, card, stop);
    }
  } catch (...) {
    logging::root.exception("{}", texts.failure);
  }
  return danger(std::string(texts.failure));
}

}  // namespace corvane
