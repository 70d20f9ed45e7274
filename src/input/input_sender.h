#pragma once

#include <chrono>
#include <functional>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string_view>

namespace corvane {

struct ClickTiming {
  std::chrono::milliseconds move_settle{30};
  std::chrono::milliseconds hold{80};
};

enum class PasteMethod { ShiftInsert, CtrlV };

// Asked right before each key, click and the text of a step: false ends it there. Whoever changes elsewhere
// in between must not get them into another program.
using StillInFront = std::function<bool()>;

struct PasteOptions {
  PasteMethod method = PasteMethod::ShiftInsert;
  bool prepare_chat = true;  // open the chat line first
  std::chrono::milliseconds chat_settle{150};
  std::chrono::milliseconds paste_settle{120};
  StillInFront still_in_front = {};
};

struct ChatLineOptions {
  bool prepare_chat = true;
  std::chrono::milliseconds chat_settle{150};
  std::chrono::milliseconds text_key_delay{6};
  std::chrono::milliseconds final_settle{60};
  StillInFront still_in_front = {};
};

// The one way into the game: every key, click and chat line of every feature goes through a sender.
// Workers share it. False means that a stroke was refused, the sender is closed, or `stop` was
// requested; no key or button of the operation stays down then. Only a held key outlives its call.
//
// While the player holds Ctrl, Alt or Super, a key would be a shortcut (Alt+F4 closes the game), letters
// would be lost, and an Alt+click moves the window. Every key, line and click on a place waits a little for
// them to be let go, and fails when they aren't.
class InputSender {
 public:
  // While a thread has the turn, no other thread's keys, clicks or lines get in between. The same
  // thread may take it again, as each operation does by itself.
  using Turn = std::unique_lock<std::recursive_timed_mutex>;

  virtual ~InputSender() = default;
  virtual std::string_view backend_label() const = 0;

  // None when `stop` was requested first.
  [[nodiscard]] virtual std::optional<Turn> take_turn(std::stop_token stop = {}) = 0;

  virtual bool tap_scancode(int scan_code, std::chrono::milliseconds hold = std::chrono::milliseconds(25),
                            bool extended = false, std::stop_token stop = {},
                            StillInFront still_in_front = {}) = 0;
  virtual bool hold_scancode(int scan_code, bool extended = false) = 0;
  virtual bool release_scancode(int scan_code, bool extended = false) = 0;
  virtual bool left_click(int x, int y, ClickTiming timing = {}, std::stop_token stop = {},
                          StillInFront still_in_front = {}) = 0;
  // Where the pointer is, also while the player moves it.
  virtual bool left_click_in_place(std::chrono::milliseconds hold = std::chrono::milliseconds(40),
                                   std::stop_token stop = {}) = 0;
  virtual bool paste_and_enter(PasteOptions options = {}, std::stop_token stop = {}) = 0;
  virtual bool send_command_text_and_enter(std::string_view command, ChatLineOptions options = {},
                                           std::stop_token stop = {}) = 0;

  // Whether the player holds Esc down; an Esc that this sender itself is pressing doesn't count.
  virtual bool user_presses_escape() = 0;

  // Lets go of all it holds down; later operations answer false. Harmless on a closed sender.
  virtual void close() = 0;
};

}  // namespace corvane
