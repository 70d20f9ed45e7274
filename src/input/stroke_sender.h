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

  bool tap_scancode(int scan_code, std::chrono::milliseconds hold, bool extended, std::stop_token stop,
                    StillInFront still_in_front) override;
  bool hold_scancode(int scan_code, bool extended) override;
  bool release_scancode(int scan_code, bool extended) override;
  bool left_click(int x, int y, ClickTiming timing, std::stop_token stop,
                  StillInFront still_in_front) override;
  bool left_click_in_place(std::chrono::milliseconds hold, std::stop_token stop) override;
  bool paste_and_enter(PasteOptions options, std::stop_token stop) override;
  bool send_command_text_and_enter(std::string_view command, ChatLineOptions options,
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
  bool tap(Key key, std::chrono::milliseconds hold, const std::stop_token& stop,
           const StillInFront& still_in_front = {});

  // Ends a chat line. Sent is what the press has sent, also when a stop cuts its hold short.
  bool tap_enter_to_send(const std::stop_token& stop, const StillInFront& still_in_front);
  bool press_for_game(Key key, const std::stop_token& stop, const StillInFront& still_in_front);

  // Waits until the player holds no modifier that makes a shortcut of the next key. False when that takes too
  // long.
  bool wait_for_plain_keys(const std::stop_token& stop);

  // These need `strokes_` to be locked.
  using Pressed = std::variant<Key, Mouse*, ChordReports*>;
  bool let_go(Pressed pressed);
  bool let_go_of_refused();
  bool player_makes_shortcuts();

  enum class ClickEnd { Clicked, Refused, WentElsewhere };
  ClickEnd click_with(Mouse& mouse, platform::WinPoint place, ClickTiming timing,
                      const std::stop_token& stop);
  bool click_in_place_with(Mouse& mouse, std::chrono::milliseconds hold, const std::stop_token& stop);
  // The player may be moving the mouse: puts the pointer back where it has left the place.
  bool aim(Mouse& mouse, platform::WinPoint place, const Pause& pause);
  bool pointer_is_at(platform::WinPoint place);
  bool open_chat(std::chrono::milliseconds settle, const StillInFront& still_in_front,
                 const std::stop_token& stop);
  struct Typed {
    std::size_t characters;
    bool spoilt;  // the player pressed a modifier meanwhile, which may have swallowed some
  };
  Typed type(std::u32string_view text, std::chrono::milliseconds delay, const std::stop_token& stop);
  bool finish_line(std::u32string_view text, std::size_t typed, const ChatLineOptions& options,
                   const std::stop_token& stop);
  bool paste(PasteMethod method, const std::stop_token& stop);
  bool paste_in_one_report(ChordReports& chords, Key modifier, Key key, const std::stop_token& stop);

  // Whether `stop` was requested or the sender closes; a wait ends early then and answers false.
  bool ended(const std::stop_token& stop) const;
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
