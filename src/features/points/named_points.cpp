#include "features/points/named_points.h"

#include <fmt/format.h>

#include <chrono>
#include <utility>

#include "base/timed_wait.h"
#include "features/points/point_click.h"
#include "game/fixed_point_click.h"
#include "input/backend_names.h"
#include "input/player_input.h"
#include "log/logger.h"
#include "platform/safe_file.h"

namespace corvane {
namespace {

constexpr std::chrono::seconds TIME_TO_POINT{3};

std::string unless_kept(bool kept) {
  return kept ? "" : "（僅本次有效）";
}

}  // namespace

NamedPoints::NamedPoints(const FeatureServices& services, PointsCard& card,
                         std::filesystem::path export_folder)
    : guard_(services.guard),
      readiness_(services.readiness),
      settings_(services.settings),
      game_(services.game),
      card_(card),
      export_folder_(std::move(export_folder)),
      book_(services.settings),
      click_(services,
             {.feature = Feature::PointClick,
              .thread_name = "remember-location-text-click",
              .failure = danger("點擊失敗"),
              .ends_by_escape = false},
             card),
      capture_(services,
               {.feature = Feature::CapturePoint,
                .thread_name = "remember-location-capture-point",
                .failure = danger("擷取失敗"),
                .ends_by_escape = false,
                .sends_input = false},
               capturing_card_) {
  card.bind({.click = [this](const std::string& name) { click(name); },
             .capture = [this] { capture(); },
             .apply = [this](const std::string& name) { apply(name); },
             .update = [this](const std::string& name, const SavedPoint& changed) { update(name, changed); },
             .remove = [this](const std::string& name) { remove(name); },
             .export_all = [this] { export_all(); }});
  if (const auto current = book_.current()) card.show_current(*current);
  card.show_points(book_.points(), "");
}

void NamedPoints::click(const std::string& name) {
  click_.start(warning("點擊中"),
               [this, name](const RunStop& stop, const std::shared_ptr<InputSender>& sender) {
                 // By value: a capture that ends meanwhile makes another point the current one.
                 const auto point = book_.find(name);
                 if (!point) return danger("點擊失敗：找不到清單座標");
                 book_.make_current(point->place);
                 card_.show_current(point->place);
                 const auto recover = [this](const InputSender& failed) {
                   return readiness_.recover(failed, "fixed_point_click");
                 };
                 return click_point(point->place, game_, sender, read_fixed_point_click_timing(settings_),
                                    recover, stop.token());
               });
}

void NamedPoints::capture() {
  capture_.start(info("請在3秒內把滑鼠移到目標點"), [this](const RunStop& stop, const auto&) {
    return wait_for(stop.token(), TIME_TO_POINT) ? take_pointer() : info(stop.status());
  });
}

Status NamedPoints::take_pointer() {
  const auto pointer = game_.pointer();
  if (!pointer) return danger(fmt::format("擷取失敗：無法讀取滑鼠座標 (err={})", get_cursor_last_error()));
  ClickPoint place{pointer->x, pointer->y, book_.measures_from_window()};
  if (place.relative_to_window) {
    const auto game = game_.find_game_window();
    if (!game) return danger("擷取失敗：找不到遊戲視窗");
    place.x -= game->left;
    place.y -= game->top;
  }
  const auto [name, kept] = book_.add(place);
  card_.show_current(place);
  card_.show_points(book_.points(), name);
  return info(fmt::format("已擷取固定座標：{} ({}, {}){}", name, place.x, place.y,
                          kept ? "（已寫入設定檔）" : unless_kept(kept)));
}

void NamedPoints::CapturingCard::show(CardState state) {
  points_.card_.show_capturing(state.running);
  points_.say(std::move(state.status));
}

void NamedPoints::apply(const std::string& name) {
  if (one_click_runs("套用")) return;
  const auto point = book_.find(name);
  if (!point) return say(danger("套用失敗：找不到清單座標"));
  if (!readiness_.ensure_ready()) return say(danger(to_product_status(readiness_.status().text)));
  const bool kept = book_.make_current(point->place);
  card_.show_current(point->place);
  say(info("已套用座標：" + name + unless_kept(kept)));
}

void NamedPoints::update(const std::string& name, const SavedPoint& changed) {
  if (one_click_runs("更新")) return;
  show_change(book_.update(name, changed), "更新", changed.name, changed.name);
}

void NamedPoints::remove(const std::string& name) {
  if (one_click_runs("刪除")) return;
  show_change(book_.remove(name), "刪除", name, "");
}

void NamedPoints::export_all() {
  if (one_click_runs("匯出")) return;
  const std::vector<SavedPoint> points = book_.points();
  if (points.empty()) return say(danger("匯出失敗：目前沒有座標"));
  const std::filesystem::path file = export_folder_ / "text_click_points.txt";
  try {
    std::filesystem::create_directories(export_folder_);
    platform::replace_file(file, exported_points(points));
  } catch (...) {
    logging::root.exception("匯出座標清單失敗");
    return say(danger("匯出失敗：無法寫入 TXT"));
  }
  say(info("已匯出：" + file.string()));
}

bool NamedPoints::one_click_runs(const char* action) {
  if (!guard_.running(Feature::OneClickMemory)) return false;
  say(danger(fmt::format("{}失敗：一鍵記憶執行中", action)));
  return true;
}

void NamedPoints::show_change(PointBook::Change change, const char* action, const std::string& name,
                              const std::string& selected) {
  switch (change) {
    case PointBook::Change::NotFound:
      return say(danger(fmt::format("{}失敗：找不到清單座標", action)));
    case PointBook::Change::NameTaken:
      return say(danger(fmt::format("{}失敗：名稱重複", action)));
    case PointBook::Change::Kept:
    case PointBook::Change::ForThisRun:
      card_.show_points(book_.points(), selected);
      say(info(fmt::format("已{}座標：{}{}", action, name, unless_kept(change == PointBook::Change::Kept))));
  }
}

void NamedPoints::say(Status status) {
  card_.show({std::move(status), click_.running()});
}

}  // namespace corvane
