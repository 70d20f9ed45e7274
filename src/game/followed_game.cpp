#include "game/followed_game.h"

#include <algorithm>

namespace corvane {

FollowedGame::FollowedGame(const TargetGame& game) : game_(game) {
  follow(game.window());
}

std::optional<TargetGame> FollowedGame::awake() {
  platform::WindowState state = watch_();
  if (state == platform::WindowState::Closed) {
    const auto window = find_new_one();
    if (!window) return std::nullopt;
    follow(*window);
    state = watch_();
  }
  return state == platform::WindowState::Answers ? std::optional(game_) : std::nullopt;
}

void FollowedGame::follow(WindowHandle window) {
  const GameDesktop& desktop = game_.desktop();
  game_ = TargetGame(desktop, window);
  program_ = desktop.program_name(window);
  watch_ = desktop.watch(window);
  others_.reset();
}

std::optional<WindowHandle> FollowedGame::find_new_one() {
  const GameDesktop& desktop = game_.desktop();
  const std::vector<WindowRecord> windows = desktop.find_game_windows();
  if (!others_) {
    others_.emplace();
    for (const WindowRecord& window : windows) {
      // The new game may have the old one's number already.
      if (window.handle != game_.window()) others_->push_back(window.handle);
    }
  }
  // A number that is free again may become the new game's.
  std::erase_if(*others_, [&](WindowHandle other) { return !desktop.measure(other); });
  const auto found = std::ranges::find_if(windows, [&](const WindowRecord& window) {
    return std::ranges::count(*others_, window.handle) == 0 && can_be_played(window) &&
           desktop.program_name(window.handle) == program_;
  });
  return found != windows.end() ? std::optional(found->handle) : std::nullopt;
}

}  // namespace corvane
