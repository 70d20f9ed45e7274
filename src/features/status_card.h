#pragma once

#include "base/status.h"

namespace corvane {

// What a card tells of its feature. Both at once, so that no order of calls decides what the player reads.
struct CardState {
  Status status;
  bool running = false;
  bool operator==(const CardState&) const = default;
};

// A feature's card in the window, as far as all are alike. Each feature's own interface adds what it shows
// besides, and the `Actions` that it binds to the card's controls.
//
// Every method of a card may be called from any thread, returns at once and takes effect in the order of the
// calls. Actions are called on the window's thread.
class StatusCard {
 public:
  virtual ~StatusCard() = default;
  virtual void show(CardState state) = 0;
};

}  // namespace corvane
