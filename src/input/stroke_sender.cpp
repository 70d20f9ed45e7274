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

// Long enough to finish a shortcut or a Ctrl+click.
constexpr auto PATIENCE_WITH_MODIFIERS = 2s;
// How often a line is typed anew because the player pressed a modifier meanwhile.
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
                                std::stop_token stop, StillInFront still_in_front) {
  const auto turn = begin(stop);
  return turn && tap({scan_code, extended}, hold, stop, still_in_front);
}

bool StrokeSender::hold_scancode(int scan_code, bool extended) {
  const auto turn = begin({});
  return turn && wait_for_plain_keys({}) && press({scan_code, extended});
}

// Takes no turn: the window's thread lets go of keys, and must not wait for a worker's line.
bool StrokeSender::release_scancode(int scan_code, bool extended) {
  return release({scan_code, extended});
}

bool StrokeSender::left_click(int x, int y, ClickTiming timing, std::stop_token stop,
                              StillInFront still_in_front) {
  const auto turn = begin(stop);
  if (!turn || !wait_for_plain_keys(stop) || !may_go_on(still_in_front)) return false;
  for (Mouse* mouse : device_->mice()) {
    const ClickEnd end = click_with(*mouse, {x, y}, timing, stop);
    // A second click can't undo one that went elsewhere.
    if (end != ClickEnd::Refused || ended(stop)) return end == ClickEnd::Clicked;
  }
  return false;
}

bool StrokeSender::left_click_in_place(std::chrono::milliseconds hold, std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  return std::ranges::any_of(
      device_->mice(), [&](Mouse* mouse) { return !ended(stop) && click_in_place_with(*mouse, hold, stop); });
}

bool StrokeSender::paste_and_enter(PasteOptions options, std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  if (options.prepare_chat && !open_chat(options.chat_settle, options.still_in_front, stop)) return false;
  if (!wait_for_plain_keys(stop) || !may_go_on(options.still_in_front)) return false;
  if (!paste(options.method, stop)) {
    if (ended(stop)) return false;
    device_->warn(keys_of(options.method).failed);
    if (!paste(other(options.method), stop)) return false;
  }
  return wait(options.paste_settle, stop) && tap_enter_to_send(stop, options.still_in_front);
}

bool StrokeSender::send_command_text_and_enter(std::string_view command, ChatLineOptions options,
                                               std::stop_token stop) {
  const auto turn = begin(stop);
  if (!turn) return false;
  const std::u32string text = to_code_points(command);
  // A line that is opened anew, by its Esc and Enter, can be typed again.
  for (int tries = options.prepare_chat ? LINE_TRIES : 1; tries > 0; --tries) {
    if (options.prepare_chat && !open_chat(options.chat_settle, options.still_in_front, stop)) return false;
    if (!wait_for_plain_keys(stop) || !may_go_on(options.still_in_front)) return false;
    const Typed typed = type(text, options.text_key_delay, stop);
    if (ended(stop)) return false;
    if (!typed.spoilt) return finish_line(text, typed.characters, options, stop);
  }
  return false;
}

bool StrokeSender::finish_line(std::u32string_view text, std::size_t typed, const ChatLineOptions& options,
                               const std::stop_token& stop) {
  if (typed == text.size() && !text.empty())
    return wait(options.final_settle, stop) && tap_enter_to_send(stop, options.still_in_front);

  if (typed < text.size()) device_->warn_unit_refused(first_unit(text[typed]));
  device_->warn(ChatTrouble::TypingFailed);
  // What went in stands in the chat line already: only the rest is pasted behind it.
  if (!device_->set_clipboard(from_code_points(text.substr(typed)))) return false;
  return paste_and_enter({.method = PasteMethod::ShiftInsert,
                          .prepare_chat = false,
                          .paste_settle = std::max(LEAST_SETTLE_AFTER_FALLBACK, options.final_settle),
                          .still_in_front = options.still_in_front},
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

bool StrokeSender::tap(Key key, std::chrono::milliseconds hold, const std::stop_token& stop,
                       const StillInFront& still_in_front) {
  if (!press_for_game(key, stop, still_in_front)) return false;
  const bool held = wait(hold, stop);
  return release(key) && held;
}

bool StrokeSender::tap_enter_to_send(const std::stop_token& stop, const StillInFront& still_in_front) {
  if (!press_for_game(ENTER, stop, still_in_front)) return false;
  std::ignore = wait(ENTER_HOLD, stop);
  return release(ENTER);
}

bool StrokeSender::press_for_game(Key key, const std::stop_token& stop, const StillInFront& still_in_front) {
  return !ended(stop) && wait_for_plain_keys(stop) && may_go_on(still_in_front) && press(key);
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

bool StrokeSender::player_makes_shortcuts() {
  const auto holds = [this](int scan_code) { return held_.contains(Key{scan_code}); };
  const auto [control, alt, super] = device_->shortcut_modifiers();
  return (control && !holds(SCAN_LEFT_CTRL)) || (alt && !holds(SCAN_LEFT_ALT)) || super;
}

bool StrokeSender::wait_for_plain_keys(const std::stop_token& stop) {
  const auto in_the_way = [this] {
    std::lock_guard lock(strokes_);
    return player_makes_shortcuts();
  };
  const auto end = std::chrono::steady_clock::now() + PATIENCE_WITH_MODIFIERS;
  while (in_the_way()) {
    if (std::chrono::steady_clock::now() >= end) {
      logging::root.warning("Ctrl、Alt 或 Super 一直被按住，未送出按鍵");
      return false;
    }
    if (!wait(10ms, stop)) return false;
  }
  return true;
}

StrokeSender::ClickEnd StrokeSender::click_with(Mouse& mouse, platform::WinPoint place, ClickTiming timing,
                                                const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  const Pause pause = pause_of(lock, stop);
  if (closed_ || !mouse.move_to(place.x, place.y, pause) || !pause(timing.move_settle))
    return ClickEnd::Refused;
  if (!aim(mouse, place, pause) || !let_go_of_refused() || !mouse.press_left()) return ClickEnd::Refused;
  held_.insert(&mouse);
  bool hit = pointer_is_at(place);
  // A game may take the place of the release for that of the click.
  const bool held = pause(timing.hold) && aim(mouse, place, pause);
  if (closed_ || !let_go(&mouse)) return ClickEnd::Refused;
  hit = hit && held && pointer_is_at(place);
  return hit ? ClickEnd::Clicked : ClickEnd::WentElsewhere;
}

bool StrokeSender::click_in_place_with(Mouse& mouse, std::chrono::milliseconds hold,
                                       const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !let_go_of_refused() || !mouse.press_left()) return false;
  held_.insert(&mouse);
  const bool held = pause_of(lock, stop)(hold);
  return !closed_ && let_go(&mouse) && held;
}

bool StrokeSender::aim(Mouse& mouse, platform::WinPoint place, const Pause& pause) {
  return device_->pointer() == place || (mouse.move_to(place.x, place.y, pause) && pointer_is_at(place));
}

bool StrokeSender::pointer_is_at(platform::WinPoint place) {
  const auto pointer = device_->pointer();
  return pointer && std::abs(pointer->x - place.x) <= AIM_TOLERANCE &&
         std::abs(pointer->y - place.y) <= AIM_TOLERANCE;
}

bool StrokeSender::open_chat(std::chrono::milliseconds settle, const StillInFront& still_in_front,
                             const std::stop_token& stop) {
  settle = std::max(LEAST_CHAT_SETTLE, settle);
  if (!wait_for_plain_keys(stop) || !may_go_on(still_in_front)) return false;
  tap(ESC, ESC_HOLD, stop);  // a refused Esc does no harm: the chat line may not have been open
  return wait(settle, stop) && tap(ENTER, ENTER_HOLD, stop, still_in_front) && wait(settle, stop);
}

StrokeSender::Typed StrokeSender::type(std::u32string_view text, std::chrono::milliseconds delay,
                                       const std::stop_token& stop) {
  std::unique_lock lock(strokes_);
  if (closed_ || !let_go_of_refused()) return {};
  bool spoilt = false;
  const auto pause = [&, wait = pause_of(lock, stop)](std::chrono::microseconds time) {
    const bool waited = wait(time);
    spoilt = spoilt || player_makes_shortcuts();
    return waited && !spoilt;
  };
  const std::size_t characters = device_->type_text(text, delay, pause);
  return {characters, spoilt || player_makes_shortcuts()};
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
  if (closed_ || !let_go_of_refused() || !chords.press(modifier, key)) return false;
  held_.insert(&chords);
  const bool held = pause_of(lock, stop)(PASTE_KEY_HOLD);
  return !closed_ && let_go(&chords) && held;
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
