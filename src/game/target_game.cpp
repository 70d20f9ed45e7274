#include "game/target_game.h"

namespace corvane {

std::optional<TargetGame> TargetGame::find(const GameDesktop& desktop) {
  const auto found = desktop.find_game_window();
  return found ? std::optional(TargetGame(desktop, found->handle)) : std::nullopt;
}

SendResult TargetGame::wait_for_answer(const std::stop_token& stop) const {
  const bool answers = is_open() && desktop_->responds(window_, stop);
  if (stop.stop_requested()) return SendResult::Stopped;
  return answers ? SendResult::Ok : explain(SendResult::NotResponding);
}

SendResult TargetGame::come_to_front(const std::stop_token& stop) const {
  if (const auto answered = wait_for_answer(stop); answered != SendResult::Ok) return answered;
  // A list that loses the front closes, and the player's click on it would hit what lies below.
  const auto free = wait_for_way([this] { return player_is_free(); }, stop);
  if (free != SendResult::Ok) return free;
  if (desktop_->bring_to_front(window_, stop)) return SendResult::Ok;
  return stop.stop_requested() ? SendResult::Stopped : explain(SendResult::NotInFront);
}

SendResult TargetGame::send_in_front(const std::function<SendResult(const Way& way)>& send,
                                     const std::stop_token& stop, int tries) const {
  for (;; --tries) {
    if (const auto ready = come_to_front(stop); ready != SendResult::Ok) return ready;
    const SendResult sent = send([this] { return key_way(); });
    if (sent != SendResult::NotInFront || tries <= 1) return explain(sent);
  }
}

SendResult TargetGame::key_way() const {
  return desktop_->is_in_front(window_) ? player_is_free() : SendResult::NotInFront;
}

SendResult TargetGame::click_way(WinPoint place) const {
  if (const auto free = player_is_free(); free != SendResult::Ok) return free;
  if (desktop_->window_at(place) != window_) return SendResult::Covered;
  // The desktop takes no second press of a button that is down.
  return desktop_->holds_left_button() ? SendResult::ButtonHeld : SendResult::Ok;
}

SendResult TargetGame::player_is_free() const {
  if (desktop_->chooses_from_list()) return SendResult::ListOpen;
  return player_drags() ? SendResult::WindowDragged : SendResult::Ok;
}

bool TargetGame::player_drags() const {
  if (!desktop_->holds_left_button()) return false;
  const auto pointer = desktop_->pointer();
  const auto game = measure();
  return !pointer || !game || !is_inside_game(*pointer, *game) || desktop_->window_at(*pointer) != window_;
}

SendResult TargetGame::explain(SendResult result) const {
  const bool failed = result != SendResult::Ok && result != SendResult::Stopped;
  return failed && !is_open() ? SendResult::NoGameWindow : result;
}

bool is_inside_game(WinPoint pointer, const WindowRecord& game) {
  constexpr int EDGE = 1;
  return game.left + EDGE <= pointer.x && pointer.x < game.left + game.width - EDGE &&
         game.top + EDGE <= pointer.y && pointer.y < game.top + game.height - EDGE;
}

}  // namespace corvane
