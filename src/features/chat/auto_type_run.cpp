#include "features/chat/auto_type_run.h"

#include <fmt/format.h>

#include <utility>

namespace corvane {

Status auto_type_status(const AutoTypePlan& plan) {
  return warning(fmt::format("自動說話中：{} 句，基準 {:.2f}s", plan.messages.size(), plan.interval.count()));
}

void repeat_messages(const AutoTypePlan& plan, AutoTypePacing pacing, const AutoTypeTools& tools) {
  AutoTypePacing::Rest rest = pacing.next_rest();
  int said_since_rest = 0;
  int failures = 0;  // in a row
  for (std::size_t next = 0;; next = (next + 1) % plan.messages.size()) {
    if (said_since_rest >= rest.after_lines) {
      tools.show_status(info(fmt::format("防偵測休息中：{}s", rest.length.count())));
      if (!tools.wait(rest.length)) return;
      tools.show_status(auto_type_status(plan));
      said_since_rest = 0;
      rest = pacing.next_rest();
    }
    if (const std::string trouble = tools.say(plan.messages[next]); !trouble.empty()) {
      tools.show_status(danger(trouble));
      if (!tools.wait(AutoTypePacing::after_failure(++failures))) return;
      continue;
    }
    // The trouble is over, and the player should see that.
    if (std::exchange(failures, 0) > 0) tools.show_status(auto_type_status(plan));
    ++said_since_rest;
    if (!tools.wait(pacing.after_line(plan.interval))) return;
  }
}

}  // namespace corvane
