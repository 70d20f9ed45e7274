#include "platform/unicode_typing.h"

#include <xcb/xtest.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <vector>

#include "platform/window_ping.h"
#include "platform/x_connection.h"
#include "platform/x_keyboard_extension.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;

constexpr auto CORE_KEYBOARD = static_cast<xcb_xkb_device_spec_t>(XCB_XKB_ID_USE_CORE_KBD);

constexpr xcb_keysym_t NUMBERED = 0x01000000;

// Keysyms are numbered by code point. Letters and signs from "¡" to "ÿ" have one of their own, the only one
// that older programs know. So have the ASCII ones, but programs look for the key of a shortcut by those, and
// must not find a lent one.
constexpr xcb_keysym_t keysym_of(char32_t character) {
  return character >= 0xA0 && character <= 0xFF ? character : NUMBERED | character;
}

// The meanings of all keys, as the keyboard extension reads and writes them.
class Keymap {
 public:
  explicit Keymap(XConnection& x) : first_(xcb_get_setup(x.get())->min_keycode) {
    const auto count = static_cast<std::uint8_t>(xcb_get_setup(x.get())->max_keycode - first_ + 1);
    const auto reply =
        x.reply(xcb_xkb_get_map_reply, xcb_xkb_get_map(x.get(), CORE_KEYBOARD, 0, XCB_XKB_MAP_PART_KEY_SYMS,
                                                       0, 0, first_, count, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
    if (!reply) return;
    const auto* at = static_cast<const std::uint8_t*>(xcb_xkb_get_map_map(reply.get()));
    for (int key = 0; key < reply->nKeySyms; ++key) {
      const auto* const entry = reinterpret_cast<const xcb_xkb_key_sym_map_t*>(at);
      const std::size_t size = sizeof *entry + entry->nSyms * sizeof(xcb_keysym_t);
      keys_.emplace_back(at, at + size);
      at += size;
    }
  }

  struct Spare {
    xcb_keycode_t code;
    std::optional<char32_t> character;  // that it is lent to
  };
  // The codes that no key of the keyboard uses.
  std::vector<Spare> spares() const {
    std::vector<Spare> spares;
    for (std::size_t key = 0; key < keys_.size(); ++key) {
      const auto code = static_cast<xcb_keycode_t>(first_ + key);
      const auto keysyms = std::span(keys_[key]).subspan(sizeof LENT);
      if (std::ranges::equal(std::span(keys_[key]).first(sizeof LENT), bytes_of(LENT))) {
        xcb_keysym_t keysym = 0;
        std::memcpy(&keysym, keysyms.data(), sizeof keysym);
        spares.push_back({code, keysym & ~NUMBERED});
      } else if (std::ranges::all_of(keysyms, [](std::uint8_t byte) { return byte == 0; })) {
        spares.push_back({code, std::nullopt});
      }
    }
    return spares;
  }

  void lend(xcb_keycode_t code, char32_t character) {
    const std::array<xcb_keysym_t, 2> keysyms{keysym_of(character), keysym_of(character)};
    auto& key = keys_[static_cast<std::size_t>(code - first_)];
    const auto head = bytes_of(LENT);
    key.assign(head.begin(), head.end());
    for (const std::byte byte : std::as_bytes(std::span(keysyms)))
      key.push_back(static_cast<std::uint8_t>(byte));
    changed_.insert(code);
  }

  // One request for all changes: every program on the desktop reads the keymap anew for each.
  bool write_changes(XConnection& x) {
    if (changed_.empty()) return true;
    const xcb_keycode_t from = *changed_.begin();
    const auto count = static_cast<std::uint8_t>(*changed_.rbegin() - from + 1);
    std::vector<std::uint8_t> values;
    std::uint16_t keysyms = 0;
    for (const auto& key : std::span(keys_).subspan(static_cast<std::size_t>(from - first_), count)) {
      values.insert(values.end(), key.begin(), key.end());
      keysyms = static_cast<std::uint16_t>(keysyms + (key.size() - sizeof(xcb_xkb_key_sym_map_t)) / 4);
    }
    const xcb_setup_t& setup = *xcb_get_setup(x.get());
    changed_.clear();
    return x.succeeded(xcb_xkb_set_map_checked(
        x.get(), CORE_KEYBOARD, XCB_XKB_MAP_PART_KEY_SYMS, 0, setup.min_keycode, setup.max_keycode, 0, 0,
        from, count, keysyms, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, values.data()));
  }

 private:
  // The type of letters, with the same character for small and capital: neither Shift nor Caps Lock
  // changes it. With a single group it is the same in every layout. What would happen in the groups that it
  // doesn't have is our mark: no layout asks for that here.
  static constexpr std::uint8_t ALPHABETIC = 2;
  static constexpr xcb_xkb_key_sym_map_t LENT{.kt_index = {ALPHABETIC, 0, 0, 0},
                                              .groupInfo = 1 | XCB_XKB_GROUPS_WRAP_CLAMP_INTO_RANGE,
                                              .width = 2,
                                              .nSyms = 2};

  static std::span<const std::uint8_t> bytes_of(const xcb_xkb_key_sym_map_t& entry) {
    return {reinterpret_cast<const std::uint8_t*>(&entry), sizeof entry};
  }

  xcb_keycode_t first_;
  std::vector<std::vector<std::uint8_t>> keys_;
  std::set<xcb_keycode_t> changed_;
};

// No other program changes the keymap between our reading and writing it.
class ServerGrab {
 public:
  explicit ServerGrab(XConnection& x) : x_(x) { xcb_grab_server(x.get()); }
  ~ServerGrab() {
    xcb_ungrab_server(x_.get());
    xcb_flush(x_.get());
  }
  ServerGrab(const ServerGrab&) = delete;
  ServerGrab& operator=(const ServerGrab&) = delete;

 private:
  XConnection& x_;
};

// One typist at a time on the whole desktop, so that nobody else changes what a lent key means. The server
// ends the turn together with the connection.
bool take_typing_turn(XConnection& x) {
  const ServerGrab grab(x);
  const xcb_atom_t turn = x.atom("_CORVANE_TYPING");
  const auto typist = x.reply(xcb_get_selection_owner_reply, xcb_get_selection_owner(x.get(), turn));
  if (!typist || typist->owner != XCB_NONE) return false;
  const xcb_window_t window = xcb_generate_id(x.get());
  xcb_create_window(x.get(), XCB_COPY_FROM_PARENT, window, x.root(), 0, 0, 1, 1, 0,
                    XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr);
  return x.succeeded(xcb_set_selection_owner_checked(x.get(), window, turn, XCB_CURRENT_TIME));
}

// When each key code was last struck, in milliseconds of the clock that all programs here share. Kept on the
// desktop like the lent keys themselves: typists come and go.
class StrikeTimes {
 public:
  explicit StrikeTimes(XConnection& x) : x_(x), property_(x.atom("_CORVANE_KEYS_STRUCK")) {
    const auto stored = x.reply(xcb_get_property_reply,
                                xcb_get_property(x.get(), false, x.root(), property_, XCB_ATOM_CARDINAL, 0,
                                                 static_cast<std::uint32_t>(times_.size())));
    if (!stored || stored->format != 32) return;
    const auto* const times = static_cast<const std::uint32_t*>(xcb_get_property_value(stored.get()));
    std::copy_n(times, stored->value_len, times_.begin());
  }
  ~StrikeTimes() {
    // Checked: of a connection that closes at once the server may drop the last requests.
    x_.succeeded(xcb_change_property_checked(x_.get(), XCB_PROP_MODE_REPLACE, x_.root(), property_,
                                             XCB_ATOM_CARDINAL, 32, static_cast<std::uint32_t>(times_.size()),
                                             times_.data()));
  }
  StrikeTimes(const StrikeTimes&) = delete;
  StrikeTimes& operator=(const StrikeTimes&) = delete;

  void note(xcb_keycode_t code) { times_[code] = now(); }
  std::chrono::milliseconds from(xcb_keycode_t code, std::uint32_t now) const {
    return std::chrono::milliseconds(now - times_[code]);
  }
  static std::uint32_t now() {
    const auto time = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<std::uint32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count());
  }

 private:
  XConnection& x_;
  xcb_atom_t property_;
  std::array<std::uint32_t, 256> times_{};
};

// A program looks up what a key means when it handles the stroke. One that hangs does so late, so a key keeps
// its meaning for this long after its last stroke, unless the program is known to have handled it.
constexpr auto LONGEST_HANG = 1500ms;

// Other programs that type for the player lend key codes, too, and know nothing of ours.
constexpr int CODES_FOR_OTHERS = 2;

// Key codes that no key of the keyboard uses, lent to characters. They stay lent after the text.
class LentKeys {
 public:
  explicit LentKeys(XConnection& x) : x_(x), struck_(x) {}

  // Makes the start of `text` typeable, as far as there are key codes that may change their meaning: all of
  // them when every stroke has been handled. Answers how many characters that is.
  std::size_t lend_to(std::u32string_view text, bool all_handled) {
    const ServerGrab grab(x_);
    Keymap keymap(x_);
    std::vector<Keymap::Spare> spares = keymap.spares();
    int left_free = 0;
    std::erase_if(spares, [&](const auto& spare) {
      return !spare.character && left_free < CODES_FOR_OTHERS && ++left_free;
    });
    // The one that rested longest comes first.
    const auto rested = [this, now = StrikeTimes::now()](const auto& spare) {
      return struck_.from(spare.code, now);
    };
    std::ranges::sort(spares, std::greater(), rested);
    codes_.clear();
    for (const auto& [code, character] : spares)
      if (character) codes_[*character] = code;

    std::set<xcb_keycode_t> taken;
    auto spare = spares.begin();
    std::size_t count = 0;
    for (; count < text.size(); ++count) {
      if (const auto lent = codes_.find(text[count]); lent != codes_.end()) {
        taken.insert(lent->second);
        continue;
      }
      while (spare != spares.end() && taken.contains(spare->code)) ++spare;
      if (spare == spares.end() || (!all_handled && spare->character && rested(*spare) < LONGEST_HANG)) break;
      std::erase_if(codes_, [&](const auto& lent) { return lent.second == spare->code; });
      keymap.lend(spare->code, text[count]);
      codes_[text[count]] = spare->code;
      taken.insert(spare->code);
    }
    return keymap.write_changes(x_) ? count : 0;
  }

  xcb_keycode_t strike(char32_t character) {
    const xcb_keycode_t code = codes_.at(character);
    struck_.note(code);
    return code;
  }

 private:
  XConnection& x_;
  StrikeTimes struck_;
  std::map<char32_t, xcb_keycode_t> codes_;
};

// The program that gets the keys.
WindowPing ping_reader(const std::shared_ptr<XConnection>& x) {
  const auto focus = x->reply(xcb_get_input_focus_reply, xcb_get_input_focus(x->get()));
  return {x, focus ? focus->focus : xcb_window_t{XCB_NONE}};
}

// Waits until the program has handled everything sent so far. False when `pause` says so.
bool catch_up(WindowPing& reader, const Pause& pause) {
  constexpr auto PATIENCE_WITH_BUSY_PROGRAMS = 10s;
  if (!reader.is_answered()) return pause(LONGEST_HANG);
  reader.send();
  while (!reader.answer_has_come()) {
    if (reader.age() >= PATIENCE_WITH_BUSY_PROGRAMS) throw ReaderHangs();
    if (!pause(200us)) return false;
  }
  return true;
}

// Two equal characters within one tick of the server's clock look like a key that repeats by itself.
constexpr auto CLOCK_TICK = 2ms;

constexpr auto PATIENCE_WITH_ANOTHER_TYPIST = 10s;

// How many characters were accepted, from the start on.
std::size_t strike(XConnection& x, LentKeys& keys, std::u32string_view text, std::chrono::milliseconds delay,
                   const Pause& pause) {
  std::vector<xcb_void_cookie_t> strokes;
  std::size_t sent = 0;
  for (bool going_on = true; going_on && sent < text.size(); ++sent) {
    const xcb_keycode_t code = keys.strike(text[sent]);
    for (const std::uint8_t type : {std::uint8_t{XCB_KEY_PRESS}, std::uint8_t{XCB_KEY_RELEASE}})
      strokes.push_back(
          xcb_test_fake_input_checked(x.get(), type, code, XCB_CURRENT_TIME, XCB_NONE, 0, 0, 0));
    const bool doubled = sent + 1 < text.size() && text[sent + 1] == text[sent];
    xcb_flush(x.get());
    going_on = pause(std::max(delay, doubled ? CLOCK_TICK : 0ms));
  }
  std::size_t accepted = 0;
  for (const xcb_void_cookie_t stroke : strokes) accepted += x.succeeded(stroke);
  return accepted / 2;
}

}  // namespace

std::size_t type_text(std::u32string_view text, std::chrono::milliseconds delay, const Pause& pause) {
  const auto x = text.empty() ? nullptr : XConnection::open();
  if (!x || !x->has_xtest()) return 0;
  xcb_xkb_use_extension(x->get(), XCB_XKB_MAJOR_VERSION, XCB_XKB_MINOR_VERSION);
  const auto patience = std::chrono::steady_clock::now() + PATIENCE_WITH_ANOTHER_TYPIST;
  while (!take_typing_turn(*x))
    if (std::chrono::steady_clock::now() >= patience || !pause(5ms)) return 0;
  LentKeys keys(*x);
  std::optional<WindowPing> reader;
  std::size_t typed = 0;
  for (bool all_handled = false;; all_handled = true) {
    const std::size_t count = keys.lend_to(text.substr(typed), all_handled);
    if (count == 0 && all_handled) break;
    const std::size_t accepted = strike(*x, keys, text.substr(typed, count), delay, pause);
    typed += accepted;
    // Out of key codes: the program has to catch up before one may change its meaning.
    if (typed == text.size() || accepted < count) break;
    if (!reader) reader = ping_reader(x);
    if (!catch_up(*reader, pause)) break;
  }
  return typed;
}

}  // namespace corvane::platform
