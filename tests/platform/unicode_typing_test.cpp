#include "platform/unicode_typing.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "platform/x_connection.h"
#include "tests/practice_game/game_client.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;

bool wait_it_out(std::chrono::microseconds time) {
  std::this_thread::sleep_for(time);
  return true;
}

// What the keys of the keyboard give. Codes without a key are ours to use.
std::map<int, std::vector<xcb_keysym_t>> keyboard() {
  const auto x = XConnection::open();
  const xcb_keycode_t first = xcb_get_setup(x->get())->min_keycode;
  const auto count = static_cast<std::uint8_t>(xcb_get_setup(x->get())->max_keycode - first + 1);
  const auto mapping =
      x->reply(xcb_get_keyboard_mapping_reply, xcb_get_keyboard_mapping(x->get(), first, count));
  const xcb_keysym_t* keysyms = xcb_get_keyboard_mapping_keysyms(mapping.get());
  std::map<int, std::vector<xcb_keysym_t>> keys;
  for (int code = first; code < first + count; ++code, keysyms += mapping->keysyms_per_keycode) {
    const bool lent = keysyms[0] & 0x01000000 || (keysyms[0] >= 0xA0 && keysyms[0] == keysyms[1]);
    if (!lent) keys[code].assign(keysyms, keysyms + mapping->keysyms_per_keycode);
  }
  std::erase_if(keys, [](const auto& key) {
    return std::ranges::all_of(key.second, [](xcb_keysym_t keysym) { return keysym == 0; });
  });
  return keys;
}

// As many different characters as asked for.
std::u32string characters(std::size_t count) {
  std::u32string text;
  while (text.size() < count) text += static_cast<char32_t>(U'\u4E00' + text.size());
  return text;
}

std::string utf8(std::u32string_view text) {
  std::string bytes;
  for (const char32_t character : text) {  // all have three bytes
    for (const int shift : {12, 6, 0})
      bytes += static_cast<char>(shift == 12 ? 0xE0 | character >> 12 : 0x80 | (character >> shift & 0x3F));
  }
  return bytes;
}

class TypingTest : public testing::Test {
 protected:
  // Types and expects the keys of the keyboard to be as they were before.
  std::size_t type(std::u32string_view text, const Pause& pause = wait_it_out) {
    const auto before = keyboard();
    const std::size_t typed = type_text(text, 0ms, pause);
    EXPECT_EQ(keyboard(), before);
    return typed;
  }

  GameClient game;
};

TEST_F(TypingTest, ArrivesWholeWhateverTheKeyboardIsSetTo) {
  const struct {
    const char* set;
    const char* undo;
  } settings[] = {
      {"true", "true"},
      {"xdotool key Caps_Lock", "xdotool key Caps_Lock"},
      {"xdotool keydown Shift_L", "xdotool keyup Shift_L"},
      {"setxkbmap ru", "setxkbmap us"},
      {"setxkbmap us,ru && xdotool key ISO_Next_Group", "xdotool key ISO_Next_Group && setxkbmap us"},
  };
  for (const auto& setting : settings) {
    SCOPED_TRACE(setting.set);
    ASSERT_EQ(std::system(setting.set), 0);
    game.forget();
    EXPECT_EQ(type(U"aAz ß記憶㐀😀mm"), 11U);
    game.wait_for_count("char", 11);
    EXPECT_EQ(game.typed(), "aAz ß記憶㐀😀mm");
    ASSERT_EQ(std::system(setting.undo), 0);
  }
}

TEST_F(TypingTest, HasRoomForMoreCharactersThanThereAreSpareKeys) {
  const std::u32string text = characters(150);
  EXPECT_EQ(type(text), text.size());
  game.wait_for_count("char", text.size());
  EXPECT_EQ(game.typed(), utf8(text));
}

// A program looks up what a key means only when it handles the stroke.
TEST_F(TypingTest, ArrivesWholeInAGameThatHangs) {
  for (const bool answers_pings : {true, false}) {
    SCOPED_TRACE(answers_pings ? "answers pings" : "answers no pings");
    if (!answers_pings) {
      const auto x = XConnection::open();
      ASSERT_TRUE(x->succeeded(xcb_delete_property_checked(x->get(), static_cast<xcb_window_t>(game.window()),
                                                           x->atom("WM_PROTOCOLS"))));
    }
    for (const std::size_t length : {5, 30}) {
      game.forget();
      game.freeze();
      std::jthread wake([&] {
        std::this_thread::sleep_for(1s);
        game.thaw();
      });
      const std::u32string text = characters(length);
      EXPECT_EQ(type(U"\u3042\u3044"), 2U);
      EXPECT_EQ(type(text), text.size());
      EXPECT_EQ(type(U"\u3046"), 1U);
      game.wait_for_count("char", length + 3);
      EXPECT_EQ(game.typed(), utf8(U"\u3042\u3044" + text + U"\u3046"));
    }
  }
}

TEST_F(TypingTest, ALineFeedIsNoReturn) {
  EXPECT_EQ(type(U"a\nb\tc\r"), 6U);
  game.wait_for_count("char", 3);
  EXPECT_EQ(game.typed(), "abc");
}

TEST_F(TypingTest, EndsWhenInterrupted) {
  int characters = 0;
  const std::u32string text(20, U'記');
  const auto interrupt = [&](auto time) { return time < 1ms || ++characters < 3; };
  EXPECT_EQ(type(text, interrupt), 3U);
}

TEST_F(TypingTest, TakesOverFromATypistThatWasKilled) {
  const pid_t killed = fork();
  if (killed == 0) {
    type_text(characters(150), 0ms, [](auto) { return raise(SIGKILL) == 0; });
    _exit(0);
  }
  int status = 0;
  ASSERT_EQ(waitpid(killed, &status, 0), killed);
  ASSERT_TRUE(WIFSIGNALED(status));
  EXPECT_EQ(type(U"記憶"), 2U);
  EXPECT_TRUE(game.wait_until([&](const auto&) { return game.typed().ends_with("記憶"); }));
}

TEST_F(TypingTest, LeavesKeysToProgramsThatTypeInTheirOwnWay) {
  const std::u32string text = characters(60);
  ASSERT_EQ(type(text), text.size());
  // xdotool takes its key back at once: a game that a busy machine holds up may miss it.
  bool arrived = false;
  for (int tries = 0; tries < 20 && !arrived; ++tries) {
    ASSERT_EQ(std::system("xdotool type 龍"), 0);
    arrived = game.wait_until([&](const auto&) { return game.typed().ends_with("龍"); }, 500ms);
  }
  EXPECT_TRUE(arrived);
}

TEST_F(TypingTest, LeavesRoomForAnotherTypist) {
  constexpr int ROUNDS = 20;
  const auto before = keyboard();
  const auto typist = [](std::u32string_view text) {
    for (int round = 0; round < ROUNDS; ++round)
      if (type_text(text, 0ms, wait_it_out) != text.size()) return false;
    return true;
  };
  const pid_t other = fork();
  if (other == 0) _exit(typist(U"龍之谷") ? 0 : 1);
  EXPECT_TRUE(typist(U"abc"));
  int status = 0;
  ASSERT_EQ(waitpid(other, &status, 0), other);
  EXPECT_EQ(status, 0);
  game.wait_for_count("char", std::size_t{6} * ROUNDS);

  std::string mine;
  std::string others;
  for (const GameEvent& event : game.events("char")) (event.text.size() == 1 ? mine : others) += event.text;
  std::string expected_mine;
  std::string expected_others;
  for (int round = 0; round < ROUNDS; ++round) {
    expected_mine += "abc";
    expected_others += "龍之谷";
  }
  EXPECT_EQ(mine, expected_mine);
  EXPECT_EQ(others, expected_others);
  EXPECT_EQ(keyboard(), before);
}

}  // namespace
}  // namespace corvane::platform
