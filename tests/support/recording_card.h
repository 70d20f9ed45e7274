#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "features/status_card.h"

namespace corvane {

// A feature's card as a test sees it: remembers what it was told and presses its controls by `actions`. What
// a card shows besides its state, a test's own class adds.
template <typename Card>
class RecordingCard : public Card {
 public:
  typename Card::Actions actions;

  CardState last() const {
    std::lock_guard lock(mutex_);
    return states_.empty() ? CardState{} : states_.back();
  }
  // All statuses shown, oldest first.
  std::vector<std::string> statuses() const {
    std::lock_guard lock(mutex_);
    std::vector<std::string> texts;
    for (const CardState& state : states_) texts.push_back(state.status);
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
