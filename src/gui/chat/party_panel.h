#pragma once

#include <QGroupBox>
#include <utility>

#include "features/chat/leave_party_card.h"
#include "gui/widgets.h"

namespace corvane {

// "隊伍工具": leaves the party by one click.
class PartyPanel : public QGroupBox, public LeavePartyCard {
 public:
  explicit PartyPanel(StatusLine& status);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;

 private:
  void leave();

  Actions actions_;
  StatusLine& status_;
};

}  // namespace corvane
