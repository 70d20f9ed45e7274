#include "features/points/point_click.h"

#include "game/target_game.h"

namespace corvane {
namespace {

WinPoint place_of(const ClickPoint& point, const WindowRecord& game) {
  const WinPoint place{hold_on_desktop(point.x), hold_on_desktop(point.y)};
  if (!point.relative_to_window) return place;
  return {game.left + place.x, game.top + place.y};
}

bool lies_in(const WindowRecord& game, const WinPoint& place) {
  return place.x >= game.left && place.x < game.left + game.width && place.y >= game.top &&
         place.y < game.top + game.height;
}

SendResult click_once(const ClickPoint& point, const TargetGame& game, InputSender& sender,
                      const ClickTiming& timing, const std::stop_token& stop) {
  const auto turn = sender.take_turn(stop);
  if (!turn) return SendResult::Stopped;
  if (const auto ready = game.come_to_front(stop); ready != SendResult::Ok) return ready;
  const auto window = game.measure();
  if (!window) return SendResult::NoGameWindow;

  const WinPoint place = place_of(point, *window);
  // The control panel stays on top of the game. A point beside the game may reach whatever is there.
  const Way way = [&] { return lies_in(*window, place) ? game.click_way(place) : SendResult::Ok; };
  const SendResult clicked = sender.left_click(place.x, place.y, timing, stop, way);
  // The player may have moved the game away under the click.
  const auto after = game.measure();
  const bool moved = after && place_of(point, *after) != place;
  return clicked == SendResult::Ok && moved ? SendResult::Missed : game.explain(clicked);
}

}  // namespace

Status click_point(const ClickPoint& point, const GameDesktop& desktop,
                   const std::shared_ptr<InputSender>& sender, const ClickTiming& timing,
                   const RecoverSender& recover, const std::stop_token& stop) {
  if (!point.is_set()) return danger("搜尋失敗：固定座標未設定");
  const auto game = TargetGame::find(desktop);
  if (!game) return danger(std::string(obstacle_text(SendResult::NoGameWindow)));
  std::shared_ptr<InputSender> used = sender;
  SendResult result = click_once(point, *game, *used, timing, stop);
  if (result == SendResult::Refused && !stop.stop_requested()) {
    if (auto other = recover(*used)) {
      used = std::move(other);
      result = click_once(point, *game, *used, timing, stop);
    }
  }
  switch (result) {
    case SendResult::Ok:
      return info("已點擊");
    case SendResult::NoGameWindow:
      return danger(std::string(obstacle_text(result)));
    case SendResult::NotInFront:
      return danger("送出失敗：前景鎖定失敗");
    default:
      return danger("搜尋失敗：" + failure_text(result, used->backend_label(), "滑鼠點擊失敗"));
  }
}

}  // namespace corvane
