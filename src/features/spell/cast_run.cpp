#include "features/spell/cast_run.h"

#include <fmt/format.h>

#include <utility>

#include "base/rounding.h"
#include "base/timed_wait.h"
#include "game/fixed_point_click.h"
#include "input/backend_names.h"
#include "log/logger.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

// Where the game shows the player's own character, in a client area of this size.
constexpr FixedPoint ON_SELF{.x = 638, .y = 314, .relative_to_window = true};
constexpr int BASE_WIDTH = 1280;
constexpr int BASE_HEIGHT = 960;
constexpr ClickTiming CLICK{.move_settle = milliseconds(30), .hold = milliseconds(80)};

// "標準輸入模式 按鍵送出失敗（F5）"
std::string stroke_trouble(CastStep step, const InputSender& sender, std::string_view trouble) {
  return fmt::format("{} {}{}（{}）", to_product_backend_label(sender.backend_label()),
                     step == CastStep::OnSelf ? "滑鼠點擊" : "按鍵送出", trouble, cast_step_label(step));
}

}  // namespace

CastRun::CastRun(CastSequence steps, CastTiming timing, const GameDesktop& desktop,
                 CurrentSender current_sender)
    : steps_(std::move(steps)),
      timing_(timing),
      desktop_(desktop),
      current_sender_(std::move(current_sender)) {}

SpellResult CastRun::cast(const std::stop_token& stop) {
  const std::string all_steps = join_cast_steps(steps_, " -> ");
  logging::root.info("自動施法開始 steps=[{}] step_delay={:.2f}~{:.2f}s hold_ms={}", all_steps,
                     timing_.pause_sec.low, timing_.pause_sec.high, timing_.key_hold.count());
  bool first = true;
  for (const CastStep step : steps_) {
    if (!std::exchange(first, false) && !wait_for(stop, next_pause())) return {SpellEnd::Stopped};
    const std::string failure = carry_out(step, stop);
    if (failure.empty()) continue;
    // A step that a stop cuts short looks like a failed one.
    if (stop.stop_requested()) return {SpellEnd::Stopped};
    return {SpellEnd::Failed, "自動施法失敗：" + failure};
  }
  logging::root.info("自動施法完成 steps=[{}]", all_steps);
  return {SpellEnd::Done, "自動施法完成"};
}

std::string CastRun::carry_out(CastStep step, const std::stop_token& stop) {
  const auto sender = current_sender_();
  if (!sender) return to_product_backend_label("") + " 初始化失敗";
  // Held from the look at the game to the stroke: another feature's chat line would swallow the key.
  const auto turn = sender->take_turn(stop);
  const auto game = desktop_.find_game_window();
  if (!game) return "找不到遊戲視窗";
  try {
    return send(step, *sender, game->handle, stop);
  } catch (...) {
    if (step == CastStep::OnSelf) {
      logging::root.exception("自動施法滑鼠動作異常 step={}", cast_step_label(step));
    } else {
      logging::root.exception("自動施法送鍵異常 key={}", cast_step_label(step));
    }
    return stroke_trouble(step, *sender, "異常");
  }
}

std::string CastRun::send(CastStep step, InputSender& sender, WindowHandle game,
                          const std::stop_token& stop) {
  const auto scan_code = cast_step_scan_code(step);
  // A player who clicks or changes elsewhere just then takes the front from the game.
  for (int tries = 2; tries > 0 && desktop_.bring_to_front(game, stop); --tries) {
    if (!scan_code) return click_on_self(sender, game, stop);
    bool in_front = true;
    const auto still_in_front = [&] { return in_front = desktop_.is_in_front(game); };
    if (sender.tap_scancode(*scan_code, timing_.key_hold, false, stop, still_in_front)) return {};
    if (in_front) return stroke_trouble(step, sender, "失敗");
  }
  return "前景鎖定失敗";
}

std::string CastRun::click_on_self(InputSender& sender, WindowHandle game, const std::stop_token& stop) {
  switch (GamePoints(desktop_, game, BASE_WIDTH, BASE_HEIGHT).click(ON_SELF, sender, CLICK, stop)) {
    case FixedPointClick::Clicked:
      return {};
    case FixedPointClick::Covered:
      return fmt::format("點擊位置被遮住或在畫面外（{}）", cast_step_label(CastStep::OnSelf));
    case FixedPointClick::Failed:
      break;
  }
  return stroke_trouble(CastStep::OnSelf, sender, "失敗");
}

milliseconds CastRun::next_pause() {
  std::uniform_real_distribution<double> seconds(timing_.pause_sec.low, timing_.pause_sec.high);
  return milliseconds(round_half_even(1000 * seconds(random_)));
}

}  // namespace corvane
