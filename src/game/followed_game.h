#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/target_game.h"

namespace corvane {

// The game of a run that lasts until the player ends it. When he closes the game and starts it again, the run
// goes on in the new window, but never in another client that was open beside the old one.
class FollowedGame {
 public:
  explicit FollowedGame(const TargetGame& game);

  // Without waiting: none while the game hangs or is closed. Keys sent then would all arrive when it wakes.
  std::optional<TargetGame> awake();

 private:
  void follow(WindowHandle window);
  std::optional<WindowHandle> find_new_one();

  TargetGame game_;
  std::string program_;
  std::function<platform::WindowState()> watch_;
  // What was open beside the game when it was closed.
  std::optional<std::vector<WindowHandle>> others_;
};

}  // namespace corvane
