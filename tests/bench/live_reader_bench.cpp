#include <fmt/format.h>
#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "screen/reader/reader_settings.h"
#include "tests/practice_game/game_client.h"
#include "tests/practice_game/hud_file.h"
#include "tests/screen/reader/scripted_reader.h"
#include "tests/support/temp_folder.h"

// What the text reader costs beside a game that stands still, and how soon it shows a change.
namespace corvane {
namespace {

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr auto STILL_TIME = std::chrono::seconds(15);
constexpr int CHANGES = 12;
constexpr int STOPS = 6;

double processor_seconds() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
  return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

class Reader {
 public:
  Reader(const ConfigManager& settings, RecordingDisplay& display)
      : tools_(reader_tools(settings)), thread_([this, &settings, &display](const std::stop_token& stop) {
          tools_.open_engine = [&settings](const RecognitionOverrides& overrides) {
            return open_text_engine(settings, overrides, {VISION_MODULE});
          };
          read_screen(settings, tools_, {.interval = reader_interval(settings, 0.2)}, display, stop);
        }) {}
  Milliseconds stop() {
    const auto start = Clock::now();
    thread_.request_stop();
    thread_.join();
    return Clock::now() - start;
  }

 private:
  ReaderTools tools_;
  std::jthread thread_;
};

std::string texts(int health) {
  std::string lines = fmt::format("體力 {}/3598\n魔力 4826/6494\n", health);
  for (int i = 0; i < 8; ++i) lines += fmt::format("野狼攻擊了你，損失 {} 點體力。\n", health % 89 + i);
  return lines;
}

void wait_for(const RecordingDisplay& display, const std::string& text) {
  while (display.shown().ui.find(text) == std::string::npos) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
}

// The longest time that the health on the display wasn't the game's, while the chat moves, too.
Milliseconds follow_falling_health(const HudFile& hud, const RecordingDisplay& display) {
  bool right = true;
  Clock::time_point wrong_since;
  Milliseconds longest{0};
  for (int health = 9800; health > 0; health -= 300) {
    hud.write(texts(health));
    const auto changed = Clock::now();
    if (std::exchange(right, false)) wrong_since = changed;
    while (Clock::now() < changed + std::chrono::seconds(1)) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      right = right || display.shown().ui.find(fmt::format(" {}/3598", health)) != std::string::npos;
      if (!right) longest = std::max(longest, Milliseconds(Clock::now() - wrong_since));
    }
  }
  return longest;
}

void run() {
  const testing_support::TempFolder folder;
  const ConfigManager settings(folder.write("settings.yaml", std::string("screen_info:\n") + HUD_REGIONS));
  const HudFile hud(folder.path() / "hud");
  hud.write(texts(1000));
  const GameClient game({.hud = hud.path()});

  RecordingDisplay display;
  const auto start = Clock::now();
  Reader reader(settings, display);
  wait_for(display, "1000/3598");
  fmt::print("text reader: the first text after {:.0f} ms\n", Milliseconds(Clock::now() - start).count());
  std::this_thread::sleep_for(std::chrono::seconds(2));

  const double before = processor_seconds();
  std::this_thread::sleep_for(STILL_TIME);
  fmt::print("  beside a still game: {:.1f} % of a core\n",
             100 * (processor_seconds() - before) / std::chrono::duration<double>(STILL_TIME).count());

  std::vector<double> delays;
  for (int i = 1; i <= CHANGES; ++i) {
    // Not in step with the reader's pictures.
    std::this_thread::sleep_for(std::chrono::milliseconds(1500 + i * 130));
    const int health = 1000 + i * 111;
    const auto changed = Clock::now();
    hud.write(texts(health));
    wait_for(display, fmt::format("{}/3598", health));
    delays.push_back(Milliseconds(Clock::now() - changed).count());
  }
  std::ranges::sort(delays);
  fmt::print("  a changed bar beside a changed chat box shows after {:.0f} ms, at most {:.0f} ms\n",
             delays[delays.size() / 2], delays.back());

  fmt::print("  health that falls each second is shown at most {:.0f} ms late\n",
             follow_falling_health(hud, display).count());

  Milliseconds longest = reader.stop();
  for (int i = 1; i < STOPS; ++i) {
    Reader again(settings, display);
    std::this_thread::sleep_for(std::chrono::milliseconds(400 * i));
    hud.write(texts(i));
    longest = std::max(longest, again.stop());
  }
  fmt::print("  stops within {:.0f} ms\n", longest.count());
}

}  // namespace
}  // namespace corvane

int main() {
  corvane::run();
}
