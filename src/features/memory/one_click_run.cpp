#include "features/memory/one_click_run.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/timed_wait.h"
#include "features/memory/color_rules.h"
#include "input/backend_names.h"
#include "input/scan_codes.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

constexpr milliseconds LEAST_KEY_HOLD{10};

std::string task_status(const TaskResult& result, std::string_view backend_label) {
  const std::string backend = to_product_backend_label(backend_label);
  switch (result.outcome) {
    case TaskOutcome::Done:
      return "完成";
    case TaskOutcome::Stopped:
      return "已中止";
    case TaskOutcome::NoGameWindow:
      return "找不到遊戲視窗";
    case TaskOutcome::GameNotInFront:
      return "前景鎖定失敗";
    case TaskOutcome::HotkeyFailed:
      return fmt::format("送出失敗：{} 熱鍵送出失敗（F6）", backend);
    case TaskOutcome::PointCovered:
      return "點擊位置被遮住或在畫面外";
    case TaskOutcome::ClickFailed:
      return fmt::format("送出失敗：{} 滑鼠點擊失敗", backend);
    case TaskOutcome::RememberFailed:
      return chat_send_status(result.remember, backend_label);
    case TaskOutcome::EscapeFailed:
      return fmt::format("送出失敗：{} ESC 送出失敗", backend);
  }
  return {};
}

}  // namespace

std::string one_click_run_status(const RunResult& result, std::string_view backend_label) {
  switch (result.outcome) {
    case RunOutcome::NothingToDo:
      return "起始筆之後沒有可執行的勾選項目";
    case RunOutcome::Completed:
      return "一鍵記憶完成";
    case RunOutcome::Stopped:
      return "已中止";
    case RunOutcome::StoppedByEscape:
      return "已由 ESC 中止";
    case RunOutcome::TaskFailed:
      return fmt::format("第 {} 筆失敗：{}", result.failed_index, task_status(result.failure, backend_label));
  }
  return {};
}

OneClickRun::OneClickRun(OneClickRunPlan plan, InputSender& sender, const GameDesktop& desktop,
                         std::function<OneClickTiming()> timing, OneClickCard& card)
    : plan_(std::move(plan)), sender_(sender), desktop_(desktop), timing_(std::move(timing)), card_(card) {}

RunResult OneClickRun::run(const RunStop& run_stop) {
  if (plan_.tasks.empty()) return {RunOutcome::NothingToDo};
  const std::stop_token stop = run_stop.token();
  const auto stopped = [&run_stop]() -> RunResult {
    return {run_stop.by_escape() ? RunOutcome::StoppedByEscape : RunOutcome::Stopped};
  };

  for (const OneClickMemoryTask& task : plan_.tasks) {
    if (stop.stop_requested()) return stopped();
    const TaskResult result = run_task(task, stop);
    if (result.outcome != TaskOutcome::Done) {
      // A step that a stop cuts short looks like a failed one.
      if (stop.stop_requested()) return stopped();
      return {RunOutcome::TaskFailed, task.index, result};
    }
    report(task, "完成");
    if (&task == &plan_.tasks.back()) break;
    const OneClickTiming timing = timing_();
    if (!wait_for(stop, randomize(timing.step_delay, timing))) return stopped();
  }
  return {RunOutcome::Completed};
}

TaskResult OneClickRun::run_task(const OneClickMemoryTask& task, const std::stop_token& stop) {
  // Another feature's key between the steps would close the scroll or land in the chat line.
  const auto turn = sender_.take_turn(stop);
  if (!turn) return {TaskOutcome::Stopped};
  const auto window = desktop_.find_game_window();
  if (!window) return {TaskOutcome::NoGameWindow};
  const TaskResult result = run_steps(task, window->handle, stop);
  // A game that closes makes whatever step comes next fail.
  if (result.outcome != TaskOutcome::Done && !desktop_.measure(window->handle)) {
    return {TaskOutcome::NoGameWindow};
  }
  return result;
}

TaskResult OneClickRun::run_steps(const OneClickMemoryTask& task, WindowHandle game,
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

  if (!desktop_.bring_to_front(game, stop)) return {TaskOutcome::GameNotInFront};
  // Before the scroll is open, since it would stay open.
  const GamePoints points(desktop_, game, ONE_CLICK_BASE_WIDTH, ONE_CLICK_BASE_HEIGHT);
  if (!points.is_open(entry) || (anchor && !points.is_open(*anchor))) return {TaskOutcome::PointCovered};

  // The player may hold a key back with Alt+Tab, and be elsewhere then.
  const auto in_front = [&] { return desktop_.is_in_front(game); };
  report(task, "卷軸中");
  if (!sender_.tap_scancode(SCAN_F6, std::max(LEAST_KEY_HOLD, timing.scroll_hotkey_hold), false, stop,
                            in_front)) {
    return {TaskOutcome::HotkeyFailed};
  }
  if (!wait_for(stop, before_click)) return {TaskOutcome::Stopped};

  if (anchor) {
    report(task, "卷軸定位中");
    const TaskOutcome clicked = click(*anchor, points, stop);
    if (clicked != TaskOutcome::Done) return {clicked};
    if (!wait_for(stop, after_anchor)) return {TaskOutcome::Stopped};
  }

  report(task, "點擊中");
  const TaskOutcome clicked = click(entry, points, stop);
  if (clicked != TaskOutcome::Done) return {clicked};
  if (!wait_for(stop, before_remember)) return {TaskOutcome::Stopped};
  if (!remember) return {TaskOutcome::Done};

  report(task, "記憶中");
  const ChatSendResult sent =
      send_chat_command(build_one_click_remember_command(task.name), desktop_, sender_, plan_.chat, {}, stop);
  if (sent != ChatSendResult::Sent) return {TaskOutcome::RememberFailed, sent};
  if (!wait_for(stop, before_escape)) return {TaskOutcome::Stopped};
  // Elsewhere, Esc would leave the scroll open for the next location.
  if (!desktop_.bring_to_front(game, stop)) return {TaskOutcome::GameNotInFront};
  if (!sender_.tap_scancode(SCAN_ESC, std::max(LEAST_KEY_HOLD, timing.escape_hold), false, stop, in_front)) {
    return {TaskOutcome::EscapeFailed};
  }
  return {TaskOutcome::Done};
}

TaskOutcome OneClickRun::click(const FixedPoint& point, const GamePoints& points,
                               const std::stop_token& stop) {
  switch (points.click(point, sender_, plan_.click, stop)) {
    case FixedPointClick::Clicked:
      return TaskOutcome::Done;
    case FixedPointClick::Covered:
      return TaskOutcome::PointCovered;
    case FixedPointClick::Failed:
      break;
  }
  return TaskOutcome::ClickFailed;
}

void OneClickRun::report(const OneClickMemoryTask& task, std::string_view stage) {
  card_.show_progress(task.index, plan_.total, task.name, std::string(stage));
}

milliseconds OneClickRun::randomize(milliseconds base, const OneClickTiming& timing) {
  return randomize_one_click_wait(base, timing.random_delay_ratio, random_);
}

}  // namespace corvane
