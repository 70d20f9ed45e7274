#include "platform/unicode_typing.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

#include "platform/x_connection.h"
#include "tests/game/game_client.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;

bool wait_it_out(std::chrono::microseconds time) {
  std::this_thread::sleep_for(time);
  return true;
}

std::vector<xcb_keysym_t> keymap() {
  const auto x = XConnection::open();
  const xcb_keycode_t first = xcb_get_setup(x->get())->min_keycode;
  const auto count = static_cast<std::uint8_t>(xcb_get_setup(x->get())->max_keycode - first + 1);
  const auto mapping =
      x->reply(xcb_get_keyboard_mapping_reply, xcb_get_keyboard_mapping(x->get(), first, count));
  const xcb_keysym_t* const keysyms = xcb_get_keyboard_mapping_keysyms(mapping.get());
  return {keysyms, keysyms + xcb_get_keyboard_mapping_keysyms_length(mapping.get())};
}

class TypingTest : public testing::Test {
 protected:
  // Types and expects the keyboard to be as it was before.
  std::size_t type(std::u32string_view text, const Pause& pause = wait_it_out) {
    const auto before = keymap();
    const std::size_t typed = type_text(text, 0ms, pause);
    EXPECT_EQ(keymap(), before);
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
  std::u32string text;
  std::string expected;
  for (char32_t character = U'\u4E00'; character < U'\u4E00' + 150; ++character) {
    text += character;
    for (const int shift : {12, 6, 0})
      expected +=
          static_cast<char>(shift == 12 ? 0xE0 | character >> 12 : 0x80 | (character >> shift & 0x3F));
  }
  EXPECT_EQ(type(text), text.size());
  game.wait_for_count("char", text.size());
  EXPECT_EQ(game.typed(), expected);
}

TEST_F(TypingTest, ALineFeedIsNoReturn) {
  EXPECT_EQ(type(U"a\nb\tc\r"), 6U);
  game.wait_for_count("char", 3);
  EXPECT_EQ(game.typed(), "abc");
}

TEST_F(TypingTest, GivesTheKeysBackWhenInterrupted) {
  int pauses = 0;
  const std::u32string text(20, U'記');
  EXPECT_EQ(type(text, [&](auto) { return ++pauses < 3; }), 3U);
}

TEST_F(TypingTest, TidiesUpAfterATypistThatWasKilled) {
  const auto before = keymap();
  const pid_t killed = fork();
  if (killed == 0) {
    type_text(U"記憶", 0ms, [](auto) { return raise(SIGKILL) == 0; });
    _exit(0);
  }
  int status = 0;
  ASSERT_EQ(waitpid(killed, &status, 0), killed);
  ASSERT_TRUE(WIFSIGNALED(status));
  ASSERT_NE(keymap(), before);
  EXPECT_EQ(type_text(U"a", 0ms, wait_it_out), 1U);
  EXPECT_EQ(keymap(), before);
}

TEST_F(TypingTest, LeavesRoomForAnotherTypist) {
  constexpr int ROUNDS = 20;
  const auto before = keymap();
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
  EXPECT_EQ(keymap(), before);
}

}  // namespace
}  // namespace corvane::platform
