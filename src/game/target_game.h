#pragma once

#include <functional>
#include <optional>
#include <stop_token>

#include "game/game_desktop.h"
#include "input/send_result.h"

namespace corvane {

// One game window, which a run keeps: players may have several open.
class TargetGame {
 public:
  // `desktop` has to outlive this.
  TargetGame(const GameDesktop& desktop, WindowHandle window) : desktop_(&desktop), window_(window) {}
  // The best one that is there now.
  static std::optional<TargetGame> find(const GameDesktop& desktop);

  const GameDesktop& desktop() const { return *desktop_; }
  WindowHandle window() const { return window_; }
  bool is_open() const { return measure().has_value(); }
  std::optional<WindowRecord> measure() const { return desktop_->measure(window_); }

  // Waits for a game that is busy, but not for one that hangs.
  SendResult wait_for_answer(const std::stop_token& stop) const;
  // The same, and then brings it to the front. A stop leaves the front to the player.
  SendResult come_to_front(const std::stop_token& stop) const;

  // Carries out `send` in front. When the player takes the front from the game in between, as by the second
  // click of a double click on the panel, it is carried out `tries` times.
  SendResult send_in_front(const std::function<SendResult(const Way& way)>& send, const std::stop_token& stop,
                           int tries = 2) const;

  // Whether a key, or a click at a place of the screen, would reach the game now.
  SendResult key_way() const;
  SendResult click_way(WinPoint place) const;
  // Whether the player's mouse is at work elsewhere than in the game's picture: while a window is dragged,
  // none gets any keys.
  bool player_drags() const;

  // Whatever else seems to have failed: a closed game is the reason.
  SendResult explain(SendResult result) const;

 private:
  SendResult player_is_free() const;

  const GameDesktop* desktop_;
  WindowHandle window_;
};

// Whether the pointer is within the game's picture. The outermost pixels don't count: there, players pull at
// the window's edge.
bool is_inside_game(WinPoint pointer, const WindowRecord& game);

}  // namespace corvane
