#pragma once

#include <chrono>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string_view>

#include "input/send_result.h"

namespace corvane {

struct ClickTiming {
  std::chrono::milliseconds move_settle{30};
  std::chrono::milliseconds hold{80};
};

enum class PasteMethod { ShiftInsert, CtrlV };

struct PasteOptions {
  PasteMethod method = PasteMethod::ShiftInsert;
  bool prepare_chat = true;  // open the chat line first
  std::chrono::milliseconds chat_settle{150};
  std::chrono::milliseconds paste_settle{120};
  Way way = {};
};

struct ChatLineOptions {
  bool prepare_chat = true;
  std::chrono::milliseconds chat_settle{150};
  std::chrono::milliseconds text_key_delay{6};
  std::chrono::milliseconds final_settle{60};
  Way way = {};
};

// The one way into the game: every key, click and chat line of every feature goes through a sender.
// Workers share it. A closed one refuses everything. Whatever an operation's end, no key or button of it
// stays down; only a held key outlives its call.
//
// While the player holds Ctrl, Alt or Super, a key would be a shortcut (Alt+F4 closes the game), letters
// would be lost, and an Alt+click moves the window. Every key, line and click on a place waits a little for
// them to be let go, as for whatever else passes by itself on the way to the game.
class InputSender {
 public:
  // While a thread has the turn, no other thread's keys, clicks or lines get in between. The same
  // thread may take it again, as each operation does by itself.
  using Turn = std::unique_lock<std::recursive_timed_mutex>;

  virtual ~InputSender() = default;
  virtual std::string_view backend_label() const = 0;

  // None when `stop` was requested first.
  [[nodiscard]] virtual std::optional<Turn> take_turn(std::stop_token stop = {}) = 0;

  virtual SendResult tap_scancode(int scan_code,
                                  std::chrono::milliseconds hold = std::chrono::milliseconds(25),
                                  bool extended = false, std::stop_token stop = {}, Way way = {}) = 0;
  virtual SendResult hold_scancode(int scan_code, bool extended = false, std::stop_token stop = {}) = 0;
  virtual bool release_scancode(int scan_code, bool extended = false) = 0;  // false: refused
  virtual SendResult left_click(int x, int y, ClickTiming timing = {}, std::stop_token stop = {},
                                Way way = {}) = 0;
  // Where the pointer is, also while the player moves it.
  virtual SendResult left_click_in_place(std::chrono::milliseconds hold = std::chrono::milliseconds(40),
                                         std::stop_token stop = {}) = 0;
  virtual SendResult paste_and_enter(PasteOptions options = {}, std::stop_token stop = {}) = 0;
  virtual SendResult send_command_text_and_enter(std::string_view command, ChatLineOptions options = {},
                                                 std::stop_token stop = {}) = 0;

  // Whether the player holds Esc down; an Esc that this sender itself is pressing doesn't count.
  virtual bool user_presses_escape() = 0;

  // Lets go of all it holds down; later operations are refused. Harmless on a closed sender.
  virtual void close() = 0;
};

}  // namespace corvane
