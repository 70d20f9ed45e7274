#pragma once

#include "features/chat/leave_party_card.h"
#include "features/feature_run.h"

namespace corvane {

// Has the player's character leave its party, by the game's own keys and buttons. Answers with how it went.
Status leave_party(InputSender& sender, const GameDesktop& desktop, const RunStop& stop);

class LeaveParty {
 public:
  LeaveParty(const FeatureServices& services, LeavePartyCard& card);

  Worker& worker() { return run_.worker(); }

 private:
  void start();

  InputReadiness& readiness_;
  const GameDesktop game_;
  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
