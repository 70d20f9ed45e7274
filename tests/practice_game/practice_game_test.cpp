#include <gtest/gtest.h>

#include <cstdlib>

#include "tests/practice_game/game_client.h"

namespace corvane {
namespace {

// An outside typist tells whether the game itself can be trusted.
TEST(PracticeGame, WritesDownKeysClicksAndChatLines) {
  GameClient game({.x = 300, .y = 200});
  ASSERT_EQ(std::system("xdotool key Escape Return type 'Ab 1'"), 0);
  ASSERT_EQ(std::system("xdotool key Return mousemove 310 230 click 1"), 0);
  ASSERT_TRUE(game.wait_for_count("click", 2));

  EXPECT_EQ(game.typed(), "Ab 1");
  const auto chat = game.events("chat");
  ASSERT_EQ(chat.size(), 1U);
  EXPECT_EQ(chat[0].text, "Ab 1");
  EXPECT_EQ(game.events("key").front().scan, 1);
  const auto clicks = game.events("click");
  EXPECT_EQ(clicks[0].x, 10);
  EXPECT_EQ(clicks[0].y, 30);
  EXPECT_TRUE(clicks[0].press);
  EXPECT_FALSE(clicks[1].press);
}

}  // namespace
}  // namespace corvane
