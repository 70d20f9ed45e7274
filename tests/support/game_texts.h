#pragma once

#include <random>
#include <string>
#include <vector>

#include "screen/picture.h"

namespace corvane::testing_support {

// Where the game shows a text.
enum class GameTextPlace {
  Bar,      // a value over its bar
  LowBar,   // one or two digits are left of it
  Message,  // one line of the chat box
  ChatBox,
  OpenChat,  // right on grass, walls or stones
  World,     // names and messages anywhere in the picture
};

struct GameText {
  std::vector<std::string> lines;
  Picture picture;
};

// Draws texts as a game does: several fonts and colours, with a shadow, an outline or none, over bars, dimmed
// panels or the noisy world. Needs a QGuiApplication.
GameText draw_game_text(GameTextPlace place, std::mt19937& random);

}  // namespace corvane::testing_support
