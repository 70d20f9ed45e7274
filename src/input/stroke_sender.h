#pragma once

#include <memory>
#include <mutex>
#include <set>
#include <variant>

#include "input/input_sender.h"
#include "input/stroke_device.h"

namespace corvane {

// The operations of every back-end, made of the single strokes of its device. It remembers what it
// holds down, so that closing, stopping or failing midway leaves nothing pressed.
//
// A device may refuse to let go of a key. Until it has, no other key goes out: an Enter would be a
// Shift+Enter.
//
// Two locks: the turn keeps whole operations apart, `strokes_` guards one stroke, the record of held
// keys and closing. `strokes_` is never held during a wait.
class StrokeSender final : public InputSender {
 public:
  explicit StrokeSender(std::unique_ptr<StrokeDevice> device);
  ~StrokeSender() override;

  std::string_view backend_label() const override;
  std::optional<Turn> take_turn(std::stop_token stop = {}) override;

  SendResult tap_scancode(int scan_code, std::chrono::milliseconds hold, bool extended, std::stop_token stop,
                          Way way) override;
  SendResult hold_scancode(int scan_code, bool extended, std::stop_token stop) override;
  bool release_scancode(int scan_code, bool extended) override;
  SendResult left_click(int x, int y, ClickTiming timing, std::stop_token stop, Way way) override;
  SendResult left_click_in_place(std::chrono::milliseconds hold, std::stop_token stop) override;
  SendResult paste_and_enter(PasteOptions options, std::stop_token stop) override;
  SendResult send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                         std::stop_token stop) override;
  bool user_presses_escape() override;
  void close() override;

 private:
  // The turn for an operation: none when `stop` is requested or the sender closes first.
  std::optional<Turn> begin(const std::stop_token& stop);
  template <typename GivenUp>
  std::optional<Turn> take_turn_unless(GivenUp given_up);

  bool press(Key key);
  bool release(Key key);
  SendResult tap(Key key, std::chrono::milliseconds hold, const std::stop_token& stop, const Way& way = {});

  // Ends a chat line. Sent is what the press has sent, also when a stop cuts its hold short.
  SendResult tap_enter_to_send(const std::stop_token& stop, const Way& way);
  SendResult press_for_game(Key key, const std::stop_token& stop, const Way& way);

  // Waits a little until a key of ours would reach the game as it is.
  SendResult wait_for_free_way(const Way& way, const std::stop_token& stop);

  // These need `strokes_` to be locked.
  using Pressed = std::variant<Key, Mouse*, ChordReports*>;
  bool let_go(Pressed pressed);
  bool let_go_of_refused();
  // What the player holds that would make a shortcut of the next key, or else what `way` says.
  SendResult look(const Way& way);

  SendResult click_with(Mouse& mouse, platform::WinPoint place, ClickTiming timing,
                        const std::stop_token& stop);
  bool click_in_place_with(Mouse& mouse, std::chrono::milliseconds hold, const std::stop_token& stop);
  SendResult open_chat(std::chrono::milliseconds settle, const Way& way, const std::stop_token& stop);
  struct Typed {
    std::size_t characters;
    SendResult way;  // what came in between; it may have swallowed some of them
  };
  Typed type(std::u32string_view text, std::chrono::milliseconds delay, const Way& way,
             const std::stop_token& stop);
  SendResult finish_line(std::u32string_view text, std::size_t typed, const ChatLineOptions& options,
                         const std::stop_token& stop);
  SendResult paste(PasteMethod method, const std::stop_token& stop);
  SendResult paste_in_one_report(ChordReports& chords, Key modifier, Key key, const std::stop_token& stop);

  // Whether `stop` was requested or the sender closes; a wait ends early then and answers false.
  bool ended(const std::stop_token& stop) const;
  // Of what didn't work, or was cut short: "Stopped" when `stop` was requested, otherwise "Refused".
  SendResult failure(const std::stop_token& stop) const;
  bool wait(std::chrono::microseconds time, const std::stop_token& stop);
  // For a step of several strokes, made under the lock: lets go of it while it waits.
  Pause pause_of(std::unique_lock<std::mutex>& lock, const std::stop_token& stop);

  std::unique_ptr<StrokeDevice> device_;
  std::recursive_timed_mutex turn_;
  std::stop_source closing_;

  std::mutex strokes_;
  std::set<Pressed> held_;
  std::set<Pressed> refused_;  // of those, what should be up already
  bool closed_ = false;
};

}  // namespace corvane
