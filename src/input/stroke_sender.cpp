#include "input/stroke_sender.h"

#include <algorithm>
#include <cstdlib>

#include "base/text_utils.h"
#include "base/timed_wait.h"
#include "input/player_input.h"
#include "input/scan_codes.h"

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

bool may_go_on(const StillInFront& still_in_front) {
  return !still_in_front || still_in_front();
}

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

bool StrokeSender::tap_scancode(int scan_code, std::chrono::milliseconds hold, bool extended,
                                std::stop_token stop) {
  const auto turn = begin(stop);
  return turn && tap({scan_code, extended}, hold, stop);
}

bool StrokeSender::hold_scancode(int scan_code, bool extended) {
  const auto turn = begin({});
  return turn && press({scan_code, extended});
}

// Takes no turn: the window's thread lets go of keys, and must not wait for a worker's line.
bool StrokeSender::release_scancode(int scan_code, bool extended) {
  return release({scan_code, extended});
}

bool StrokeSender::left_click(int x, int y, ClickTiming timing, std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  for (Mouse* mouse : device_->mice()) {
    const ClickEnd end = click_with(*mouse, {x, y}, timing, stop);
    // A second click can't undo one that went elsewhere.
    if (end != ClickEnd::Refused || ended(stop)) return end == ClickEnd::Clicked;
  }
  return false;
}

bool StrokeSender::paste_and_enter(PasteOptions options, std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  if (options.prepare_chat && !open_chat(options.chat_settle, stop)) return false;
  if (!may_go_on(options.still_in_front)) return false;
  if (!paste(options.method, stop)) {
    if (ended(stop)) return false;
    device_->warn(keys_of(options.method).failed);
    if (!paste(other(options.method), stop)) return false;
  }
  return wait(options.paste_settle, stop) && may_go_on(options.still_in_front) &&
         tap(ENTER, ENTER_HOLD, stop);
}

bool StrokeSender::send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                               std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  if (options.prepare_chat && !open_chat(options.chat_settle, stop)) return false;
  if (!may_go_on(options.still_in_front)) return false;

  const std::u32string text = to_code_points(command);
  const std::size_t typed = type(text, options.text_key_delay, stop);
  if (ended(stop)) return false;
  if (typed == text.size() && !text.empty())
    return wait(options.final_settle, stop) && may_go_on(options.still_in_front) &&
           tap(ENTER, ENTER_HOLD, stop);

  if (typed < text.size()) device_->warn_unit_refused(first_unit(text[typed]));
  device_->warn(ChatTrouble::TypingFailed);
  // What went in stands in the chat line already: only the rest is pasted behind it.
  if (!device_->set_clipboard(from_code_points(std::u32string_view(text).substr(typed)))) return false;
  return paste_and_enter({.method = PasteMethod::ShiftInsert,
                          .prepare_chat = false,
                          .paste_settle = std::max(LEAST_SETTLE_AFTER_FALLBACK, options.final_settle),
                          .still_in_front = options.still_in_front},
                         stop);
}

bool StrokeSender::user_presses_escape() {
  std::lock_guard lock(strokes_);
  return !held_keys_.contains(ESC) && is_escape_pressed();
}

void StrokeSender::close() {
  closing_.request_stop();
  std::lock_guard lock(strokes_);
  if (closed_) return;
  closed_ = true;
  for (const Key& key : held_keys_) device_->release_key(key);
  for (Mouse* mouse : held_buttons_) mouse->release_left();
  if (chord_held_) device_->chords()->release();
  held_keys_.clear();
  device_->close();
}

bool StrokeSender::press(Key key) {
  std::lock_guard lock(strokes_);
  if (closed_ || !device_->press_key(key)) return false;
  held_keys_.insert(key);
  return true;
}

bool StrokeSender::release(Key key) {
  std::lock_guard lock(strokes_);
  if (closed_ || !device_->release_key(key)) return false;
  held_keys_.erase(key);
  return true;
}

bool StrokeSender::tap(Key key, std::chrono::milliseconds hold, const std::stop_token& stop) {
  if (ended(stop) || !press(key)) return false;
  const bool held = wait(hold, stop);
  return release(key) && held;
}

StrokeSender::ClickEnd StrokeSender::click_with(Mouse& mouse, platform::WinPoint place, ClickTiming timing,
                                                const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  const Pause pause = pause_of(lock, stop);
  if (closed_ || !mouse.move_to(place.x, place.y, pause) || !pause(timing.move_settle))
    return ClickEnd::Refused;
  if (!aim(mouse, place, pause) || !mouse.press_left()) return ClickEnd::Refused;
  held_buttons_.insert(&mouse);
  bool hit = pointer_is_at(place);
  // A game may take the place of the release for that of the click.
  const bool held = pause(timing.hold) && aim(mouse, place, pause);
  if (closed_ || !mouse.release_left()) return ClickEnd::Refused;
  held_buttons_.erase(&mouse);
  hit = hit && held && pointer_is_at(place);
  return hit ? ClickEnd::Clicked : ClickEnd::WentElsewhere;
}

bool StrokeSender::aim(Mouse& mouse, platform::WinPoint place, const Pause& pause) {
  return device_->pointer() == place || (mouse.move_to(place.x, place.y, pause) && pointer_is_at(place));
}

bool StrokeSender::pointer_is_at(platform::WinPoint place) {
  const auto pointer = device_->pointer();
  return pointer && std::abs(pointer->x - place.x) <= AIM_TOLERANCE &&
         std::abs(pointer->y - place.y) <= AIM_TOLERANCE;
}

bool StrokeSender::open_chat(std::chrono::milliseconds settle, const std::stop_token& stop) {
  settle = std::max(LEAST_CHAT_SETTLE, settle);
  tap(ESC, ESC_HOLD, stop);  // a refused Esc does no harm: the chat line may not have been open
  return wait(settle, stop) && tap(ENTER, ENTER_HOLD, stop) && wait(settle, stop);
}

std::size_t StrokeSender::type(std::u32string_view text, std::chrono::milliseconds delay,
                               const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_) return 0;
  return device_->type_text(text, delay, pause_of(lock, stop));
}

bool StrokeSender::paste(PasteMethod method, const std::stop_token& stop) {
  const PasteKeys keys = keys_of(method);
  if (ChordReports* chords = device_->chords())
    return paste_in_one_report(*chords, keys.modifier, keys.key, stop);
  if (ended(stop) || !press(keys.modifier)) return false;
  const bool pasted = wait(MODIFIER_SETTLE, stop) && tap(keys.key, PASTE_KEY_HOLD, stop);
  if (!release(keys.modifier) && !closing_.stop_requested()) device_->warn(keys.modifier_not_released);
  return pasted;
}

bool StrokeSender::paste_in_one_report(ChordReports& chords, Key modifier, Key key,
                                       const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !chords.press(modifier, key)) return false;
  chord_held_ = true;
  const bool held = pause_of(lock, stop)(PASTE_KEY_HOLD);
  if (closed_ || !chords.release()) return false;
  chord_held_ = false;
  return held;
}

bool StrokeSender::ended(const std::stop_token& stop) const {
  return stop.stop_requested() || closing_.stop_requested();
}

bool StrokeSender::wait(std::chrono::microseconds time, const std::stop_token& stop) {
  if (time <= 0us) return !ended(stop);
  std::stop_source either;
  const auto end = [&] { either.request_stop(); };
  const std::stop_callback on_stop(stop, end);
  const std::stop_callback on_close(closing_.get_token(), end);
  return wait_for(either.get_token(), time);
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
