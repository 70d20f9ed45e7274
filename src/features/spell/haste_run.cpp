#include "features/spell/haste_run.h"

#include <fmt/format.h>

#include "log/logger.h"

namespace corvane {

using std::chrono::seconds;

SpellResult accumulate_haste(const HastePlan& plan, const HasteTools& tools, const std::stop_token& stop) {
  const std::size_t casts = plan.waits.size();
  tools.show_progress(fmt::format("累積加速中：預施放（0/{}）", casts));
  const SpellResult first = tools.cast(stop);
  if (first.end == SpellEnd::Stopped) return first;
  if (first.end == SpellEnd::Done) {
    logging::root.info("累積加速 precast 成功");
  } else {
    logging::root.info("累積加速 precast 結果（繼續執行）: {}", first.text);
  }

  seconds remaining = plan.total_wait;
  for (std::size_t cast = 1; cast <= casts; ++cast) {
    for (seconds left = plan.waits[cast - 1]; left > seconds(0); --left, --remaining) {
      tools.show_progress(fmt::format("累積加速中：{}/{}，等待回魔 {} 秒（預估剩餘 {:02}:{:02}）", cast,
                                      casts, left.count(), remaining.count() / 60, remaining.count() % 60));
      if (!tools.wait(stop, seconds(1))) return {SpellEnd::Stopped};
    }
    const SpellResult result = tools.cast(stop);
    if (result.end == SpellEnd::Stopped) return result;
    if (result.end == SpellEnd::Failed) return {SpellEnd::Failed, "加速累積失敗：" + result.text};
    tools.show_progress(fmt::format("累積加速中：已施放 {}/{}", cast, casts));
  }
  const auto total = plan.total_wait.count();
  return {SpellEnd::Done, fmt::format("加速累積完成：{}分{:02}秒達標（2小時）", total / 60, total % 60)};
}

}  // namespace corvane
