#pragma once

#include <functional>
#include <optional>
#include <random>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "features/memory/one_click_card.h"
#include "features/memory/one_click_timing.h"
#include "features/memory/scroll_anchors.h"
#include "features/run_stop.h"
#include "game/chat_line.h"
#include "game/fixed_point_click.h"
#include "game/target_game.h"
#include "input/input_sender.h"

// One run over a list of locations: for each, it opens the talking scroll, clicks the location's entry and
// has the game remember the place.
namespace corvane {

// What a run works with from its start to its end.
struct OneClickRunPlan {
  std::vector<OneClickMemoryTask> tasks;  // in the order of doing
  int total = 0;                          // locations in the whole list
  ScrollAnchorProfile scroll;
  ChatSendSettings chat;
  ClickTiming click;
};

class OneClickRun {
 public:
  // All references have to outlive the run. `timing` is asked anew for each location and each pause, since
  // the player may change the speed meanwhile.
  OneClickRun(OneClickRunPlan plan, InputSender& sender, const GameDesktop& desktop,
              std::function<OneClickTiming()> timing, OneClickCard& card);

  // Answers with the run's last word. Ends within a moment when it is stopped; what the game shows then stays
  // as it is.
  Status run(const RunStop& stop);

 private:
  // What went wrong, or nothing. A step that a stop cuts short looks like a failed one.
  std::string run_task(const OneClickMemoryTask& task, const std::stop_token& stop);
  std::string run_steps(const OneClickMemoryTask& task, const TargetGame& game, const std::stop_token& stop);
  std::string press(int scan_code, std::chrono::milliseconds hold, const TargetGame& game,
                    std::string_view refused, const std::stop_token& stop);
  std::string click(const FixedPoint& point, const GamePoints& points, const std::stop_token& stop);
  void report(const OneClickMemoryTask& task, std::string_view stage);
  std::chrono::milliseconds randomize(std::chrono::milliseconds base, const OneClickTiming& timing);

  const OneClickRunPlan plan_;
  InputSender& sender_;
  const GameDesktop& desktop_;
  const std::function<OneClickTiming()> timing_;
  OneClickCard& card_;
  std::optional<TargetGame> game_;  // from the first location on
  std::mt19937 random_{std::random_device{}()};
};

}  // namespace corvane
