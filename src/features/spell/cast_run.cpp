#include "features/spell/cast_run.h"

#include <fmt/format.h>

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

// "滑鼠點擊失敗（對自己施法）"
std::string in_words(CastStep step, std::string_view trouble) {
  return fmt::format("{}{}（{}）", step == CastStep::OnSelf ? "滑鼠點擊" : "按鍵送出", trouble,
                     cast_step_label(step));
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
    StepEnd end = carry_out(step, stop);
    while (show_obstacle_ && passes_by_itself(end.result)) {
      show_obstacle_(obstacle_text(end.result));
      if (!wait_for_player(stop)) return {SpellEnd::Stopped};
      end = carry_out(step, stop);
    }
    if (end.result == SendResult::Ok) continue;
    // A step that a stop cuts short looks like a failed one.
    if (stop.stop_requested()) return {SpellEnd::Stopped};
    return {SpellEnd::Failed, "自動施法失敗：" + end.failure};
  }
  logging::root.info("自動施法完成 steps=[{}]", all_steps);
  return {SpellEnd::Done, "自動施法完成"};
}

CastRun::StepEnd CastRun::carry_out(CastStep step, const std::stop_token& stop) {
  const auto sender = current_sender_();
  if (!sender) return {SendResult::Refused, to_product_backend_label("") + " 初始化失敗"};
  const std::string_view backend = sender->backend_label();
  // Held from the look at the game to the stroke: another feature's chat line would swallow the key.
  const auto turn = sender->take_turn(stop);
  if (!game_) game_ = TargetGame::find(desktop_);
  try {
    const SendResult result = game_ ? send(step, *sender, stop) : SendResult::NoGameWindow;
    return {result, failure_text(result, backend, in_words(step, "失敗"))};
  } catch (...) {
    if (step == CastStep::OnSelf) {
      logging::root.exception("自動施法滑鼠動作異常 step={}", cast_step_label(step));
    } else {
      logging::root.exception("自動施法送鍵異常 key={}", cast_step_label(step));
    }
    return {SendResult::Refused, failure_text(SendResult::Refused, backend, in_words(step, "異常"))};
  }
}

SendResult CastRun::send(CastStep step, InputSender& sender, const std::stop_token& stop) const {
  const auto scan_code = cast_step_scan_code(step);
  return game_->send_in_front(
      [&](const Way& way) {
        return scan_code ? sender.tap_scancode(*scan_code, timing_.key_hold, false, stop, way)
                         : GamePoints(*game_, BASE_WIDTH, BASE_HEIGHT).click(ON_SELF, sender, CLICK, stop);
      },
      stop);
}

bool CastRun::wait_for_player(const std::stop_token& stop) const {
  do {
    if (!wait_for(stop, milliseconds(50))) return false;
  } while (desktop_.holds_modifier() || desktop_.holds_left_button() || desktop_.chooses_from_list());
  return true;
}

milliseconds CastRun::next_pause() {
  std::uniform_real_distribution<double> seconds(timing_.pause_sec.low, timing_.pause_sec.high);
  return milliseconds(round_half_even(1000 * seconds(random_)));
}

}  // namespace corvane
