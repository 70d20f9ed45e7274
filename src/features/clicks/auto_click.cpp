#include "features/clicks/auto_click.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "base/rounding.h"
#include "base/timed_wait.h"
#include "game/followed_game.h"
#include "input/backend_names.h"

namespace corvane {

using namespace std::chrono_literals;

AutoClick::AutoClick(const FeatureServices& services, AutoClickCard& card)
    : settings_(services.settings),
      readiness_(services.readiness),
      game_(services.game),
      card_(card),
      timing_(read_auto_click_timing(settings_)),
      switch_(services,
              {.feature = Feature::AutoClick,
               .thread_name = "remember-location-auto-click",
               .failure = warning("左鍵連點失敗：執行異常")},
              card) {
  card.show_interval(timing_.interval_sec);
  card.bind(
      {.start = [this](double interval_sec) { switch_.turn_on([=, this] { start(interval_sec); }); },
       .stop = [this] { switch_.turn_off(warning("左鍵連點停止中"), warning("左鍵連點：目前無執行中")); }});
}

void AutoClick::start(double interval_sec) {
  FeatureRun& run = switch_.run();
  if (!run.may_start()) return;
  const auto game = TargetGame::find(game_);
  if (!game) return run.refuse(danger("啟動失敗：找不到遊戲視窗"));
  interval_sec = hold_within(interval_sec, AUTO_CLICK_INTERVAL_SEC);
  card_.show_interval(interval_sec);
  const RealRange pause_sec = read_auto_click_pause_sec(settings_, interval_sec);
  run.start(
      warning(fmt::format("左鍵連點中（隨機間隔 {:.2f}~{:.2f}s，僅前景）", pause_sec.low, pause_sec.high)),
      [this, game = *game, pause_sec](const RunStop& stop, const auto&) {
        return click_until(stop, game, pause_sec);
      });
}

Status AutoClick::click_until(const RunStop& stop, const TargetGame& game, RealRange pause_sec) {
  FollowedGame followed(game);
  std::mt19937 random(std::random_device{}());
  std::uniform_real_distribution<double> pause(pause_sec.low, pause_sec.high);
  for (;;) {
    std::chrono::milliseconds wait{};
    const auto awake = followed.awake();
    const ClickEnd end = awake ? click_once(stop, *awake) : ClickEnd::GameIsBehind;
    switch (end) {
      case ClickEnd::Clicked:
        // Nothing settles where no pointer moves, but a player may have tuned his pace by it.
        wait = timing_.move_settle + std::max(10ms, 1ms * round_half_even(1000 * pause(random)));
        break;
      case ClickEnd::GameIsBehind:
        wait = 200ms;
        break;
      case ClickEnd::PointerIsElsewhere:
      case ClickEnd::PlayerMovesWindows:
        wait = 50ms;
        break;
      case ClickEnd::NoPointer:
      case ClickEnd::NoSender:
      case ClickEnd::Refused:
        if (!stop.requested()) return failure(end);
    }
    if (!wait_for(stop.token(), wait))
      return warning(stop.by_escape() ? "已由 ESC 停止" : "左鍵連點：已停止");
  }
}

AutoClick::ClickEnd AutoClick::click_once(const RunStop& stop, const TargetGame& game) {
  // Another feature may be renewing the sender, or have renewed it.
  const auto sender = readiness_.ensure_ready() ? readiness_.sender() : nullptr;
  if (!sender) return ClickEnd::NoSender;
  // Before the look, since the player goes on while another feature has the turn.
  const auto turn = sender->take_turn(stop.token());
  if (!turn) return ClickEnd::Refused;

  if (!game_.is_in_front(game.window())) return ClickEnd::GameIsBehind;
  // By Alt+Tab or Alt and the mouse; a click would end it.
  if (game_.moves_windows()) return ClickEnd::PlayerMovesWindows;
  const auto pointer = game_.pointer();
  if (!pointer) return ClickEnd::NoPointer;
  const auto window = game.measure();
  // Our own panel lies above the game, and the player is on his way to its buttons.
  if (!window || !is_inside_game(*pointer, *window) || game_.window_at(*pointer) != game.window())
    return ClickEnd::PointerIsElsewhere;
  if (sender->left_click_in_place(std::max(1ms, timing_.hold), stop.token()) == SendResult::Ok)
    return ClickEnd::Clicked;
  // A sender that was replaced in the middle is no refusal.
  return readiness_.sender() == sender ? ClickEnd::Refused : ClickEnd::Clicked;
}

Status AutoClick::failure(ClickEnd end) const {
  const std::string backend = to_product_backend_label(backend_display_name(readiness_.status().backend));
  return warning("左鍵連點失敗：送出失敗：" + (end == ClickEnd::NoPointer  ? "無法取得滑鼠座標"
                                               : end == ClickEnd::NoSender ? backend + " 初始化失敗"
                                                                           : backend + " 滑鼠點擊失敗"));
}

}  // namespace corvane
