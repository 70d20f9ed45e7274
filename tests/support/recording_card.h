#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "features/status_card.h"

namespace corvane {

// What a player reads on a card, and which of its controls are locked.
struct Shown {
  std::string status;
  bool running = false;
  bool operator==(const Shown&) const = default;
};

// A feature's card as a test sees it: remembers what it was told and presses its controls by `actions`. What
// a card shows besides its state, a test's own class adds.
template <typename Card>
class RecordingCard : public Card {
 public:
  typename Card::Actions actions;

  Shown last() const {
    std::lock_guard lock(mutex_);
    return states_.empty() ? Shown{} : Shown{states_.back().status.text, states_.back().running};
  }
  TextColor last_color() const {
    std::lock_guard lock(mutex_);
    return states_.back().status.color;
  }
  // All statuses shown, oldest first.
  std::vector<std::string> statuses() const {
    std::lock_guard lock(mutex_);
    std::vector<std::string> texts;
    for (const CardState& state : states_) texts.push_back(state.status.text);
    return texts;
  }
  void forget() {
    std::lock_guard lock(mutex_);
    states_.clear();
  }

  void bind(typename Card::Actions bound) override { actions = std::move(bound); }
  void show(CardState state) override {
    std::lock_guard lock(mutex_);
    states_.push_back(std::move(state));
  }

 protected:
  mutable std::mutex mutex_;

 private:
  std::vector<CardState> states_;
};

}  // namespace corvane
