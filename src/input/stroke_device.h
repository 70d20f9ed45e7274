#pragma once

#include <chrono>
#include <compare>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/input_calls.h"
#include "platform/unicode_typing.h"
#include "platform/window_records.h"

// What a back-end implements: single strokes, without waits or memory. StrokeSender makes the
// operations of an InputSender out of them and calls one at a time, so a device needs no lock.
namespace corvane {

using platform::Pause;

struct Key {
  int scan_code;  // set 1, without the E0 prefix
  bool extended = false;
  auto operator<=>(const Key&) const = default;
};

// Every stroke answers whether it was accepted, and throws nothing.
class Mouse {
 public:
  virtual ~Mouse() = default;
  // `pause` is for a way made of several strokes; when it answers false, so does the move.
  virtual bool move_to(int x, int y, const Pause& pause) = 0;
  virtual bool press_left() = 0;
  virtual bool release_left() = 0;

  enum class Button { Down, Up };
  // A press or release at a place, however the player is moving the mouse. Answers where it went; none when
  // it was refused or `pause` said so.
  virtual std::optional<platform::WinPoint> left_at(Button button, platform::WinPoint place,
                                                    const Pause& pause);
};

// For a device that takes a modifier and a key in one report.
class ChordReports {
 public:
  virtual ~ChordReports() = default;
  virtual bool press(Key modifier, Key key) = 0;
  virtual bool release() = 0;
};

enum class ChatTrouble { TypingFailed, ShiftInsertFailed, CtrlVFailed, ShiftNotReleased, CtrlNotReleased };

class StrokeDevice {
 public:
  virtual ~StrokeDevice() = default;
  virtual std::string_view label() const = 0;

  virtual bool press_key(Key key) = 0;
  virtual bool release_key(Key key) = 0;

  // In force now, whoever holds them.
  virtual platform::ShortcutModifiers shortcut_modifiers();

  // The mice a click may use, best first: when one refuses a stroke, the next makes the whole click.
  // None: the device can't click. They live as long as the device.
  virtual std::vector<Mouse*> mice() = 0;

  // None: a paste combination goes as single keys.
  virtual ChordReports* chords() { return nullptr; }

  // Text goes by way of the desktop, whatever way the keys go.
  virtual std::size_t type_text(std::u32string_view text, std::chrono::milliseconds delay,
                                const Pause& pause);
  virtual bool set_clipboard(std::string_view text);

  // For the log, in the back-end's own words: a fall-back is about to be taken, and the UTF-16 unit
  // that typing stopped at.
  virtual void warn(ChatTrouble) {}
  virtual void warn_unit_refused(char16_t unit) = 0;

  // The sender has let go of everything; no stroke follows.
  virtual void close() {}
};

}  // namespace corvane
