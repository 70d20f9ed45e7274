#include "features/points/point_click.h"

#include "input/backend_names.h"

namespace corvane {
namespace {

enum class Outcome { Clicked, NoGameWindow, GameNotInFront, Covered, Missed, Refused };

WinPoint place_of(const ClickPoint& point, const WindowRecord& game) {
  if (!point.relative_to_window) return {point.x, point.y};
  return {game.left + point.x, game.top + point.y};
}

bool lies_in(const WindowRecord& game, const WinPoint& place) {
  return place.x >= game.left && place.x < game.left + game.width && place.y >= game.top &&
         place.y < game.top + game.height;
}

Outcome click_once(const ClickPoint& point, const GameDesktop& desktop, InputSender& sender,
                   const ClickTiming& timing, const std::stop_token& stop) {
  const auto turn = sender.take_turn(stop);
  if (!turn) return Outcome::Refused;
  const auto found = desktop.find_game_window();
  if (!found) return Outcome::NoGameWindow;
  if (!desktop.bring_to_front(found->handle, stop)) return Outcome::GameNotInFront;
  const auto game = desktop.measure(found->handle);
  if (!game) return Outcome::NoGameWindow;

  const WinPoint place = place_of(point, *game);
  // The control panel stays on top of the game. A point beside the game may reach whatever is there.
  const auto is_open = [&] { return !lies_in(*game, place) || desktop.window_at(place) == game->handle; };
  if (!is_open()) return Outcome::Covered;
  if (!sender.left_click(place.x, place.y, timing, stop, is_open)) return Outcome::Refused;
  // The player may have moved the game away under the click.
  const auto after = desktop.measure(found->handle);
  return !after || place_of(point, *after) == place ? Outcome::Clicked : Outcome::Missed;
}

}  // namespace

std::string click_point(const ClickPoint& point, const GameDesktop& desktop,
                        const std::shared_ptr<InputSender>& sender, const ClickTiming& timing,
                        const RecoverSender& recover, const std::stop_token& stop) {
  if (!point.is_set()) return "搜尋失敗：固定座標未設定";
  std::shared_ptr<InputSender> used = sender;
  Outcome outcome = click_once(point, desktop, *used, timing, stop);
  if (outcome == Outcome::Refused && !stop.stop_requested()) {
    if (auto other = recover(*used)) {
      used = std::move(other);
      outcome = click_once(point, desktop, *used, timing, stop);
    }
  }
  switch (outcome) {
    case Outcome::Clicked:
      return "已點擊";
    case Outcome::NoGameWindow:
      return "找不到遊戲視窗";
    case Outcome::GameNotInFront:
      return "送出失敗：前景鎖定失敗";
    case Outcome::Covered:
      return "搜尋失敗：點擊位置被遮住或在畫面外";
    case Outcome::Missed:
    case Outcome::Refused:
      break;
  }
  return "搜尋失敗：" + to_product_backend_label(used->backend_label()) + " 滑鼠點擊失敗";
}

}  // namespace corvane
