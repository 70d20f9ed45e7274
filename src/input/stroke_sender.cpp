#include "input/stroke_sender.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "base/text_utils.h"
#include "base/timed_wait.h"
#include "input/player_input.h"
#include "input/scan_codes.h"
#include "log/logger.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

constexpr Key ESC{SCAN_ESC};
constexpr Key ENTER{SCAN_ENTER};

constexpr auto ESC_HOLD = 20ms;
constexpr auto ENTER_HOLD = 35ms;
constexpr auto PASTE_KEY_HOLD = 28ms;
constexpr auto MODIFIER_SETTLE = 15ms;
constexpr auto LEAST_CHAT_SETTLE = 20ms;
// A game takes in a pasted line later than a typed one.
constexpr auto LEAST_SETTLE_AFTER_FALLBACK = 80ms;

// How often a line is typed anew because the player may have swallowed some of it.
constexpr int LINE_TRIES = 3;

// How far the pointer may be from its place, in pixels: half a row of the game's tightest list.
constexpr int AIM_TOLERANCE = 3;

struct PasteKeys {
  Key modifier;
  Key key;
  ChatTrouble failed;
  ChatTrouble modifier_not_released;
};

constexpr PasteKeys keys_of(PasteMethod method) {
  if (method == PasteMethod::ShiftInsert)
    return {{SCAN_LEFT_SHIFT},
            {SCAN_INSERT, true},
            ChatTrouble::ShiftInsertFailed,
            ChatTrouble::ShiftNotReleased};
  return {{SCAN_LEFT_CTRL}, {SCAN_V}, ChatTrouble::CtrlVFailed, ChatTrouble::CtrlNotReleased};
}

constexpr PasteMethod other(PasteMethod method) {
  return method == PasteMethod::ShiftInsert ? PasteMethod::CtrlV : PasteMethod::ShiftInsert;
}

bool is_near(std::optional<platform::WinPoint> pointer, platform::WinPoint place) {
  return pointer && std::abs(pointer->x - place.x) <= AIM_TOLERANCE &&
         std::abs(pointer->y - place.y) <= AIM_TOLERANCE;
}

// Requested as soon as one of two others is.
class EitherStop {
 public:
  EitherStop(const std::stop_token& one, const std::stop_token& other)
      : on_one_(one, Request{either_}), on_other_(other, Request{either_}) {}
  std::stop_token token() const { return either_.get_token(); }

 private:
  struct Request {
    std::stop_source stop;
    void operator()() { stop.request_stop(); }
  };
  std::stop_source either_;
  std::stop_callback<Request> on_one_;
  std::stop_callback<Request> on_other_;
};

char16_t first_unit(char32_t character) {
  return static_cast<char16_t>(character > 0xFFFF ? 0xD800 + ((character - 0x10000) >> 10) : character);
}

}  // namespace

StrokeSender::StrokeSender(std::unique_ptr<StrokeDevice> device) : device_(std::move(device)) {}

StrokeSender::~StrokeSender() {
  close();
}

std::string_view StrokeSender::backend_label() const {
  return device_->label();
}

std::optional<InputSender::Turn> StrokeSender::take_turn(std::stop_token stop) {
  return take_turn_unless([&] { return stop.stop_requested(); });
}

std::optional<InputSender::Turn> StrokeSender::begin(const std::stop_token& stop) {
  return take_turn_unless([&] { return ended(stop); });
}

template <typename GivenUp>
std::optional<InputSender::Turn> StrokeSender::take_turn_unless(GivenUp given_up) {
  Turn turn(turn_, std::defer_lock);
  while (!given_up()) {
    // By this clock since the thread sanitizer takes no notice of locking by the steady one.
    if (turn.try_lock_until(std::chrono::system_clock::now() + 20ms)) return turn;
  }
  return std::nullopt;
}

SendResult StrokeSender::tap_scancode(int scan_code, std::chrono::milliseconds hold, bool extended,
                                      std::stop_token stop, Way way) {
  const auto turn = begin(stop);
  return turn ? tap({scan_code, extended}, hold, stop, way) : failure(stop);
}

SendResult StrokeSender::hold_scancode(int scan_code, bool extended, std::stop_token stop) {
  const auto turn = begin(stop);
  return turn ? press_for_game({scan_code, extended}, stop, {}) : failure(stop);
}

// Takes no turn: the window's thread lets go of keys, and must not wait for a worker's line.
bool StrokeSender::release_scancode(int scan_code, bool extended) {
  return release({scan_code, extended});
}

SendResult StrokeSender::left_click(int x, int y, ClickTiming timing, std::stop_token stop, Way way) {
  const auto turn = begin(stop);
  if (!turn) return failure(stop);
  if (const auto free = wait_for_free_way(way, stop); free != SendResult::Ok) return free;
  SendResult result = SendResult::Refused;
  for (Mouse* mouse : device_->mice()) {
    result = click_with(*mouse, {x, y}, timing, stop);
    // A second click can't undo one that went elsewhere.
    if (result != SendResult::Refused || ended(stop)) break;
  }
  return result != SendResult::Ok && ended(stop) ? failure(stop) : result;
}

SendResult StrokeSender::left_click_in_place(std::chrono::milliseconds hold, std::stop_token stop) {
  const auto turn = begin(stop);
  const bool clicked = turn && std::ranges::any_of(device_->mice(), [&](Mouse* mouse) {
                         return !ended(stop) && click_in_place_with(*mouse, hold, stop);
                       });
  return clicked ? SendResult::Ok : failure(stop);
}

SendResult StrokeSender::paste_and_enter(PasteOptions options, std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return failure(stop);
  if (options.prepare_chat) {
    const auto opened = open_chat(options.chat_settle, options.way, stop);
    if (opened != SendResult::Ok) return opened;
  }
  if (const auto free = wait_for_free_way(options.way, stop); free != SendResult::Ok) return free;
  SendResult pasted = paste(options.method, stop);
  if (pasted == SendResult::Refused && !ended(stop)) {
    device_->warn(keys_of(options.method).failed);
    pasted = paste(other(options.method), stop);
  }
  if (pasted != SendResult::Ok) return pasted;
  return wait(options.paste_settle, stop) ? tap_enter_to_send(stop, options.way) : failure(stop);
}

SendResult StrokeSender::send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                                     std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return failure(stop);
  const std::u32string text = to_code_points(command);
  Typed typed{};
  // A line that is opened anew, by its Esc and Enter, can be typed again.
  for (int tries = options.prepare_chat ? LINE_TRIES : 1; tries > 0; --tries) {
    if (options.prepare_chat) {
      const auto opened = open_chat(options.chat_settle, options.way, stop);
      if (opened != SendResult::Ok) return opened;
    }
    if (const auto free = wait_for_free_way(options.way, stop); free != SendResult::Ok) return free;
    typed = type(text, options.text_key_delay, options.way, stop);
    if (ended(stop)) return failure(stop);
    if (typed.way == SendResult::Ok) return finish_line(text, typed.characters, options, stop);
    if (!passes_by_itself(typed.way)) break;
  }
  return typed.way;
}

SendResult StrokeSender::finish_line(std::u32string_view text, std::size_t typed,
                                     const ChatLineOptions& options, const std::stop_token& stop) {
  if (typed == text.size() && !text.empty())
    return wait(options.final_settle, stop) ? tap_enter_to_send(stop, options.way) : failure(stop);

  if (typed < text.size()) device_->warn_unit_refused(first_unit(text[typed]));
  device_->warn(ChatTrouble::TypingFailed);
  // What went in stands in the chat line already: only the rest is pasted behind it.
  if (!device_->set_clipboard(from_code_points(text.substr(typed)))) return SendResult::Refused;
  return paste_and_enter({.method = PasteMethod::ShiftInsert,
                          .prepare_chat = false,
                          .paste_settle = std::max(LEAST_SETTLE_AFTER_FALLBACK, options.final_settle),
                          .way = options.way},
                         stop);
}

bool StrokeSender::user_presses_escape() {
  std::lock_guard lock(strokes_);
  return !held_.contains(ESC) && is_escape_pressed();
}

void StrokeSender::close() {
  closing_.request_stop();
  std::lock_guard lock(strokes_);
  if (closed_) return;
  closed_ = true;
  for (const Pressed pressed : std::set(held_)) let_go(pressed);
  device_->close();
}

bool StrokeSender::press(Key key) {
  std::lock_guard lock(strokes_);
  if (closed_ || !let_go_of_refused() || !device_->press_key(key)) return false;
  held_.insert(key);
  return true;
}

bool StrokeSender::release(Key key) {
  std::lock_guard lock(strokes_);
  return !closed_ && let_go(key);
}

SendResult StrokeSender::tap(Key key, std::chrono::milliseconds hold, const std::stop_token& stop,
                             const Way& way) {
  if (const auto pressed = press_for_game(key, stop, way); pressed != SendResult::Ok) return pressed;
  const bool held = wait(hold, stop);
  if (!release(key)) return SendResult::Refused;
  return held ? SendResult::Ok : failure(stop);
}

SendResult StrokeSender::tap_enter_to_send(const std::stop_token& stop, const Way& way) {
  if (const auto pressed = press_for_game(ENTER, stop, way); pressed != SendResult::Ok) return pressed;
  std::ignore = wait(ENTER_HOLD, stop);
  return release(ENTER) || closing_.stop_requested() ? SendResult::Ok : SendResult::Refused;
}

SendResult StrokeSender::press_for_game(Key key, const std::stop_token& stop, const Way& way) {
  if (const auto free = wait_for_free_way(way, stop); free != SendResult::Ok) return free;
  return press(key) ? SendResult::Ok : SendResult::Refused;
}

SendResult StrokeSender::wait_for_free_way(const Way& way, const std::stop_token& stop) {
  const auto look_now = [&] {
    std::lock_guard lock(strokes_);
    return look(way);
  };
  const auto free = wait_for_way(look_now, EitherStop(stop, closing_.get_token()).token());
  return free == SendResult::Stopped ? failure(stop) : free;
}

bool StrokeSender::let_go(Pressed pressed) {
  const auto release = [&] {
    if (const Key* const key = std::get_if<Key>(&pressed)) return device_->release_key(*key);
    if (Mouse* const* const mouse = std::get_if<Mouse*>(&pressed)) return (*mouse)->release_left();
    return std::get<ChordReports*>(pressed)->release();
  };
  if (release() || release()) {
    held_.erase(pressed);
    refused_.erase(pressed);
    return true;
  }
  if (held_.contains(pressed)) refused_.insert(pressed);
  return false;
}

bool StrokeSender::let_go_of_refused() {
  return std::ranges::all_of(std::set(refused_), [this](Pressed pressed) { return let_go(pressed); });
}

SendResult StrokeSender::look(const Way& way) {
  const auto holds = [this](int scan_code) { return held_.contains(Key{scan_code}); };
  const auto [control, alt, super] = device_->shortcut_modifiers();
  if (control && !holds(SCAN_LEFT_CTRL)) return SendResult::ControlHeld;
  if (alt && !holds(SCAN_LEFT_ALT)) return SendResult::AltHeld;
  if (super) return SendResult::SuperHeld;
  return way ? way() : SendResult::Ok;
}

SendResult StrokeSender::click_with(Mouse& mouse, platform::WinPoint place, ClickTiming timing,
                                    const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  const Pause pause = pause_of(lock, stop);
  if (closed_ || !mouse.move_to(place.x, place.y, pause) || !pause(timing.move_settle) ||
      !let_go_of_refused())
    return SendResult::Refused;
  const auto pressed = mouse.left_at(Mouse::Button::Down, place, pause);
  if (!pressed) return SendResult::Refused;
  held_.insert(&mouse);
  // A game may take the place of the release for that of the click.
  const auto released = pause(timing.hold) ? mouse.left_at(Mouse::Button::Up, place, pause) : std::nullopt;
  if (released) {
    held_.erase(&mouse);
  } else if (closed_ || !let_go(&mouse)) {
    return SendResult::Refused;
  }
  return is_near(pressed, place) && is_near(released, place) ? SendResult::Ok : SendResult::Missed;
}

bool StrokeSender::click_in_place_with(Mouse& mouse, std::chrono::milliseconds hold,
                                       const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !let_go_of_refused() || !mouse.press_left()) return false;
  held_.insert(&mouse);
  const bool held = pause_of(lock, stop)(hold);
  return !closed_ && let_go(&mouse) && held;
}

SendResult StrokeSender::open_chat(std::chrono::milliseconds settle, const Way& way,
                                   const std::stop_token& stop) {
  settle = std::max(LEAST_CHAT_SETTLE, settle);
  if (const auto free = wait_for_free_way(way, stop); free != SendResult::Ok) return free;
  tap(ESC, ESC_HOLD, stop);  // a refused Esc does no harm: the chat line may not have been open
  if (!wait(settle, stop)) return failure(stop);
  if (const auto opened = tap(ENTER, ENTER_HOLD, stop, way); opened != SendResult::Ok) return opened;
  return wait(settle, stop) ? SendResult::Ok : failure(stop);
}

StrokeSender::Typed StrokeSender::type(std::u32string_view text, std::chrono::milliseconds delay,
                                       const Way& way, const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !let_go_of_refused()) return {};
  Typed typed{0, SendResult::Ok};
  const auto look_on = [&] {
    if (typed.way == SendResult::Ok) typed.way = look(way);
    return typed.way == SendResult::Ok;
  };
  const auto pause = [&, wait = pause_of(lock, stop)](std::chrono::microseconds time) {
    return wait(time) && look_on();
  };
  try {
    typed.characters = device_->type_text(text, delay, pause);
  } catch (const platform::ReaderHangs&) {
    typed.way = SendResult::NotResponding;
  }
  look_on();
  return typed;
}

SendResult StrokeSender::paste(PasteMethod method, const std::stop_token& stop) {
  const PasteKeys keys = keys_of(method);
  if (ChordReports* chords = device_->chords())
    return paste_in_one_report(*chords, keys.modifier, keys.key, stop);
  if (ended(stop)) return failure(stop);
  if (!press(keys.modifier)) return SendResult::Refused;
  const auto pasted = wait(MODIFIER_SETTLE, stop) ? tap(keys.key, PASTE_KEY_HOLD, stop) : failure(stop);
  if (!release(keys.modifier) && !closing_.stop_requested()) device_->warn(keys.modifier_not_released);
  return pasted;
}

SendResult StrokeSender::paste_in_one_report(ChordReports& chords, Key modifier, Key key,
                                             const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !let_go_of_refused() || !chords.press(modifier, key)) return SendResult::Refused;
  held_.insert(&chords);
  const bool held = pause_of(lock, stop)(PASTE_KEY_HOLD);
  if (closed_ || !let_go(&chords)) return SendResult::Refused;
  return held ? SendResult::Ok : failure(stop);
}

bool StrokeSender::ended(const std::stop_token& stop) const {
  return stop.stop_requested() || closing_.stop_requested();
}

SendResult StrokeSender::failure(const std::stop_token& stop) const {
  return stop.stop_requested() ? SendResult::Stopped : SendResult::Refused;
}

bool StrokeSender::wait(std::chrono::microseconds time, const std::stop_token& stop) {
  return time <= 0us ? !ended(stop) : wait_for(EitherStop(stop, closing_.get_token()).token(), time);
}

Pause StrokeSender::pause_of(std::unique_lock<std::mutex>& lock, const std::stop_token& stop) {
  return [this, &lock, &stop](std::chrono::microseconds time) {
    lock.unlock();
    const bool waited = wait(time, stop);
    lock.lock();
    return waited && !closed_;
  };
}

}  // namespace corvane
