#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <stdexcept>
#include <vector>

#include "features/clicks/auto_click.h"
#include "tests/practice_game/game_fixture.h"
#include "tests/support/recording_card.h"

// How faithfully auto click keeps its pace: clicks at a steady one against the practice game.
namespace corvane {
namespace {

using namespace std::chrono_literals;

constexpr std::size_t COUNT = 200;

class Card : public RecordingCard<AutoClickCard> {
 public:
  void show_interval(double) override {}
};

bool bench() {
  GameClient game;
  if (std::system(fmt::format("xdotool mousemove --sync --window {} 300 200", game.window()).c_str()) != 0)
    throw std::runtime_error("xdotool failed");

  const testing_support::TempFolder folder;
  ConfigManager settings(folder.write(
      "tarnwick.yaml", "left_auto_click: {random_delay_min_sec: 0.06, random_delay_max_sec: 0.06}"));
  InputReadiness readiness(settings, folder.path(), desktop_without_driver());
  RecordingWindow window;
  FeatureGuard guard;
  const GameWindow search(read_game_window_search(settings));
  FeatureServices services{settings, readiness, guard, window, game_desktop(search, [] { return false; }),
                           {}};
  // The last look before each click.
  std::atomic<std::size_t> meant = 0;
  services.game.window_at = [&, look = services.game.window_at](WinPoint place) {
    const WindowHandle found = look(place);
    if (found == game.window()) ++meant;
    return found;
  };

  Card card;
  AutoClick feature(services, card);
  card.actions.start(0.1);
  game.wait_for_count("click", 2 * COUNT, 2min);
  card.actions.stop();
  feature.worker().wait(10s);
  game.wait_until([&](const auto& events) {
    return std::ranges::count(events, "click", &GameEvent::event) >= static_cast<std::ptrdiff_t>(2 * meant);
  });

  std::vector<double> presses;
  for (const GameEvent& event : game.events("click")) {
    if (event.press) presses.push_back(event.time);
  }
  std::vector<double> intervals;
  for (std::size_t click = 1; click < presses.size(); ++click)
    intervals.push_back(presses[click] - presses[click - 1]);
  if (intervals.empty()) throw std::runtime_error("no clicks: " + card.last().status);
  std::ranges::sort(intervals);
  const auto at = [&](double part) {
    return intervals[static_cast<std::size_t>(part * static_cast<double>(intervals.size() - 1))];
  };
  fmt::print("{:<22}{:>8}{:>9}{:>14}{:>10}{:>10}\n", "", "meant", "reached", "ms between", "5 %", "95 %");
  fmt::print("{:<22}{:>8}{:>9}{:>14.1f}{:>10.1f}{:>10.1f}\n", "auto click at 100 ms", meant.load(),
             presses.size(), at(0.5), at(0.05), at(0.95));
  return presses.size() == meant;
}

}  // namespace
}  // namespace corvane

int main() {
  try {
    return corvane::bench() ? 0 : 1;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
