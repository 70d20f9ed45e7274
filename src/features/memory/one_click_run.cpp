#include "features/memory/one_click_run.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/timed_wait.h"
#include "features/memory/color_rules.h"
#include "input/scan_codes.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

constexpr milliseconds LEAST_KEY_HOLD{10};
constexpr const char* STOPPED = "已中止";

std::string sending_failed(SendResult result, std::string_view backend_label, std::string_view refused) {
  return (obstacle_text(result).empty() ? "送出失敗：" : "") + failure_text(result, backend_label, refused);
}

}  // namespace

OneClickRun::OneClickRun(OneClickRunPlan plan, InputSender& sender, const GameDesktop& desktop,
                         std::function<OneClickTiming()> timing, OneClickCard& card)
    : plan_(std::move(plan)), sender_(sender), desktop_(desktop), timing_(std::move(timing)), card_(card) {}

Status OneClickRun::run(const RunStop& run_stop) {
  if (plan_.tasks.empty()) return info("起始筆之後沒有可執行的勾選項目");
  const std::stop_token stop = run_stop.token();
  for (const OneClickMemoryTask& task : plan_.tasks) {
    if (stop.stop_requested()) break;
    if (const std::string failure = run_task(task, stop); !failure.empty()) {
      if (stop.stop_requested()) break;
      return danger(fmt::format("第 {} 筆失敗：{}", task.index, failure));
    }
    report(task, "完成");
    if (&task == &plan_.tasks.back()) return info("一鍵記憶完成");
    const OneClickTiming timing = timing_();
    if (!wait_for(stop, randomize(timing.step_delay, timing))) break;
  }
  return info(run_stop.status());
}

std::string OneClickRun::run_task(const OneClickMemoryTask& task, const std::stop_token& stop) {
  // Another feature's key between the steps would close the scroll or land in the chat line.
  const auto turn = sender_.take_turn(stop);
  if (!turn) return STOPPED;
  if (!game_) game_ = TargetGame::find(desktop_);
  std::string failure = game_ ? run_steps(task, *game_, stop) : "";
  // A game that closes makes whatever step comes next fail.
  const bool closed = !game_ || (!failure.empty() && !game_->is_open());
  return closed ? std::string(obstacle_text(SendResult::NoGameWindow)) : failure;
}

std::string OneClickRun::run_steps(const OneClickMemoryTask& task, const TargetGame& game,
                                   const std::stop_token& stop) {
  const OneClickTiming timing = timing_();
  const milliseconds before_click = randomize(timing.hotkey_to_click_delay, timing);
  const milliseconds after_anchor = randomize(timing.scroll_anchor_click_delay, timing);
  const milliseconds before_remember = randomize(timing.click_to_remember_delay, timing);
  const milliseconds before_escape = randomize(timing.remember_to_escape_delay, timing);

  const bool remember = task.action == OneClickAction::Remember;
  const FixedPoint entry{task.x, task.y, task.relative_to_window};
  std::optional<FixedPoint> anchor;
  if (const auto found = remember ? resolve_anchor_for_task(plan_.scroll, task.index) : std::nullopt) {
    anchor = {found->x, found->y, found->relative_to_window};
  }

  if (const auto ready = game.come_to_front(stop); ready != SendResult::Ok)
    return ready == SendResult::Stopped ? STOPPED : std::string(obstacle_text(ready));
  // Before the scroll is open, since it would stay open.
  const GamePoints points(game, ONE_CLICK_BASE_WIDTH, ONE_CLICK_BASE_HEIGHT);
  if (!points.is_open(entry) || (anchor && !points.is_open(*anchor)))
    return std::string(obstacle_text(SendResult::Covered));

  report(task, "卷軸中");
  if (std::string failure = press(SCAN_F6, timing.scroll_hotkey_hold, game, "熱鍵送出失敗（F6）", stop);
      !failure.empty())
    return failure;
  if (!wait_for(stop, before_click)) return STOPPED;

  if (anchor) {
    report(task, "卷軸定位中");
    if (std::string failure = click(*anchor, points, stop); !failure.empty()) return failure;
    if (!wait_for(stop, after_anchor)) return STOPPED;
  }

  report(task, "點擊中");
  if (std::string failure = click(entry, points, stop); !failure.empty()) return failure;
  if (!wait_for(stop, before_remember)) return STOPPED;
  if (!remember) return {};

  report(task, "記憶中");
  const SendResult sent =
      send_chat_command(build_one_click_remember_command(task.name), game, sender_, plan_.chat, {}, stop);
  if (sent != SendResult::Ok) return chat_send_status(sent, plan_.chat.mode, sender_.backend_label());
  if (!wait_for(stop, before_escape)) return STOPPED;
  // Elsewhere, Esc would leave the scroll open for the next location.
  return press(SCAN_ESC, timing.escape_hold, game, "ESC 送出失敗", stop);
}

std::string OneClickRun::press(int scan_code, milliseconds hold, const TargetGame& game,
                               std::string_view refused, const std::stop_token& stop) {
  const auto tap = [&](const Way& way) {
    return sender_.tap_scancode(scan_code, std::max(LEAST_KEY_HOLD, hold), false, stop, way);
  };
  const SendResult pressed = game.send_in_front(tap, stop);
  return pressed == SendResult::Ok ? "" : sending_failed(pressed, sender_.backend_label(), refused);
}

std::string OneClickRun::click(const FixedPoint& point, const GamePoints& points,
                               const std::stop_token& stop) {
  const SendResult clicked = points.click(point, sender_, plan_.click, stop);
  return clicked == SendResult::Ok ? "" : sending_failed(clicked, sender_.backend_label(), "滑鼠點擊失敗");
}

void OneClickRun::report(const OneClickMemoryTask& task, std::string_view stage) {
  card_.show_progress(task.index, plan_.total, task.name, std::string(stage));
}

milliseconds OneClickRun::randomize(milliseconds base, const OneClickTiming& timing) {
  return randomize_one_click_wait(base, timing.random_delay_ratio, random_);
}

}  // namespace corvane
