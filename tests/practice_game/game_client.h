#pragma once

#include <sys/types.h>

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace corvane {

// One line of the practice game's log; fields that an event doesn't have stay as they are here.
struct GameEvent {
  std::string event;  // "ready", "focus", "key", "char", "paste", "chat" or "click"
  double time = 0;    // steady clock, ms
  bool press = false;
  bool repeat = false;
  int scan = 0;      // set-1 scan code
  std::string text;  // what was typed, pasted or said
  int x = 0;         // within the client area, physical pixels
  int y = 0;
  std::int64_t window = 0;
};

struct GameOptions {
  std::string title = "Lineage Classic";
  int width = 1280;
  int height = 960;
  int x = 100;
  int y = 80;
  std::string hud = {};  // the file with the texts of bars and chat; empty: none are shown
};

// A running practice game; ends with this object.
class GameClient {
 public:
  explicit GameClient(const GameOptions& options = {});  // returns when the window is there and has the focus
  ~GameClient();
  GameClient(const GameClient&) = delete;
  GameClient& operator=(const GameClient&) = delete;

  std::uintptr_t window() const { return window_; }

  // Hangs, and goes on with all that has reached it meanwhile.
  void freeze();
  void thaw();

  // Everything since the start or the last `forget`.
  std::vector<GameEvent> events();
  std::vector<GameEvent> events(const std::string& kind);
  std::string typed();  // all "char" events in one text
  // What was clicked and said, and the presses of F6 and Esc, in order.
  std::vector<std::string> steps();
  void forget();

  // Until the condition holds for the events so far; false after the time.
  bool wait_until(const std::function<bool(const std::vector<GameEvent>&)>& condition,
                  std::chrono::milliseconds time = std::chrono::seconds(10));
  bool wait_for_count(const std::string& kind, std::size_t count,
                      std::chrono::milliseconds time = std::chrono::seconds(10));

 private:
  void catch_up();
  void read_more(std::chrono::milliseconds time);

  pid_t process_ = 0;
  int output_ = -1;
  std::string unfinished_line_;
  std::vector<GameEvent> events_;
  std::uintptr_t window_ = 0;
};

}  // namespace corvane
