#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <functional>
#include <random>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "base/text_utils.h"
#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "platform/window_calls.h"
#include "tests/practice_game/game_client.h"

// How fast and how faithfully text and clicks reach the practice game, beside xdotool doing the same.
namespace corvane {
namespace {

using namespace std::chrono_literals;

constexpr std::size_t COUNT = 2000;
constexpr int PLACES = 1000;  // that clicks go to, side by side

// ASCII, Traditional Chinese and emoji in turn, the same in every run.
std::string mixed_text() {
  std::u32string text;
  std::minstd_rand random(1);
  const auto pick = [&](char32_t from, char32_t to) {
    return std::uniform_int_distribution<std::uint32_t>(from, to)(random);
  };
  while (text.size() < COUNT) {
    text += pick(U' ', U'~');
    text += pick(U'\u4E00', U'\u5BFF');
    if (text.size() % 10 == 0) text += pick(U'\U0001F600', U'\U0001F64F');
  }
  text.resize(COUNT);
  return from_code_points(text);
}

// The length of the longest part, gaps allowed, that both have in the same order.
std::size_t common(const std::vector<std::string>& meant, const std::vector<std::string>& reached) {
  std::vector<std::size_t> lengths(reached.size() + 1);
  for (const std::string& one : meant) {
    std::size_t diagonal = 0;
    for (std::size_t at = 1; at <= reached.size(); ++at) {
      const std::size_t above = lengths[at];
      lengths[at] = one == reached[at - 1] ? diagonal + 1 : std::max(lengths[at], lengths[at - 1]);
      diagonal = above;
    }
  }
  return lengths.back();
}

std::string describe(bool press, int x, int y) {
  return fmt::format("{} {},{} ", press ? "press" : "release", x, y);
}

struct Result {
  std::size_t intact;
  std::size_t reached;
  std::chrono::duration<double, std::micro> time;
};

// Runs `send` against a game of its own, which hangs for a while first, and compares what reached it with
// what was meant.
Result measure(const std::string& kind, const std::vector<std::string>& meant,
               const std::function<void(platform::WinPoint)>& send, std::chrono::milliseconds hang = 0ms) {
  GameClient game;
  const auto origin = platform::ClientToScreen(game.window(), {0, 0});
  if (!origin) throw std::runtime_error("the practice game's window is gone");
  const auto start = std::chrono::steady_clock::now();
  if (hang > 0ms) game.freeze();
  const std::jthread waking([&] {
    std::this_thread::sleep_for(hang);
    game.thaw();
  });
  std::atomic<bool> sent = false;
  std::jthread sending([&] {
    send(*origin);
    sent = true;
  });
  // Lost ones never come, and there may be some too many: it is over when nothing more arrives.
  std::size_t seen = 0;
  auto last_news = start;
  const auto over = [&](const std::vector<GameEvent>& events) {
    const auto now = std::chrono::steady_clock::now();
    if (!sent || events.size() != std::exchange(seen, events.size())) last_news = now;
    return now - last_news > 1s;
  };
  game.wait_until(over, 10min);

  std::vector<std::string> reached;
  for (const GameEvent& event : game.events(kind)) {
    const std::string what = kind == "char" ? event.text : describe(event.press, event.x, event.y);
    // A click is a press with its release.
    if (kind == "click" && !event.press && !reached.empty())
      reached.back() += what;
    else
      reached.push_back(what);
  }
  return {common(meant, reached), reached.size(), last_news - start};
}

void run(const std::string& command) {
  if (std::system(command.c_str()) != 0) throw std::runtime_error("xdotool failed");
}

void print(const char* what, const char* who, const Result& result) {
  const double intact = static_cast<double>(std::max<std::size_t>(result.intact, 1));
  fmt::print("{:<12}{:<10}{:>8}{:>9}{:>8}{:>10.0f}{:>17.0f}\n", what, who, COUNT, result.reached,
             result.intact, result.time.count() / COUNT, result.time.count() / intact);
}

bool bench() {
  const std::string text = mixed_text();
  std::vector<std::string> characters;
  for (const char32_t character : to_code_points(text))
    characters.push_back(from_code_points({&character, 1}));
  std::vector<std::string> clicks;
  for (int click = 0; click < static_cast<int>(COUNT); ++click)
    clicks.push_back(describe(true, click % PLACES, 100) + describe(false, click % PLACES, 100));
  const auto place = [](platform::WinPoint origin, int click) {
    return platform::WinPoint{origin.x + click % PLACES, origin.y + 100};
  };

  StrokeSender owned(std::make_unique<SendInputDevice>());
  InputSender& sender = owned;
  const auto type = [&](auto) {
    sender.send_command_text_and_enter(text,
                                       {.prepare_chat = false, .text_key_delay = 0ms, .final_settle = 0ms});
  };
  const Result typed = measure("char", characters, type);
  const Result typed_into_hang = measure("char", characters, type, 1s);
  const Result clicked = measure("click", clicks, [&](platform::WinPoint origin) {
    for (int click = 0; click < static_cast<int>(COUNT); ++click) {
      const auto [x, y] = place(origin, click);
      sender.left_click(x, y, {.move_settle = 0ms, .hold = 0ms});
    }
  });
  const Result xdotool_clicked = measure("click", clicks, [&](platform::WinPoint origin) {
    std::string command = "xdotool";
    for (int click = 0; click < static_cast<int>(COUNT); ++click) {
      const auto [x, y] = place(origin, click);
      command += fmt::format(" mousemove {} {} click --delay 0 1", x, y);
    }
    run(command);
  });
  // Last, since what it types wrongly may be the window manager's shortcuts.
  const Result xdotool_typed = measure("char", characters, [&](auto) {
    std::string quoted;
    for (const char character : text)
      quoted += character == '\'' ? std::string("'\\''") : std::string(1, character);
    run("xdotool type --delay 0 -- '" + quoted + "'");
  });

  fmt::print("{:<12}{:<10}{:>8}{:>9}{:>8}{:>10}{:>17}\n", "", "", "meant", "reached", "intact", "us each",
             "us each intact");
  print("characters", "Corvane", typed);
  print("", "xdotool", xdotool_typed);
  print("1 s of hang", "Corvane", typed_into_hang);
  print("clicks", "Corvane", clicked);
  print("", "xdotool", xdotool_clicked);
  const auto perfect = [](const Result& result) { return result.intact == COUNT && result.reached == COUNT; };
  return perfect(typed) && perfect(typed_into_hang) && perfect(clicked);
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
