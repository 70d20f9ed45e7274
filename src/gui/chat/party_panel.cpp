#include "gui/chat/party_panel.h"

#include "gui/guard.h"

namespace corvane {

PartyPanel::PartyPanel(StatusLine& status) : QGroupBox("隊伍工具"), status_(status) {
  make_rows(this)->addLayout(make_row({make_btn(
                                 "一鍵退隊", [this] { leave(); }, 10)}),
                             0, 0, 1, 3);
}

void PartyPanel::show(CardState state) {
  post_to(this, [this, status = std::move(state.status)] { status_.show_status(status); });
}

void PartyPanel::leave() {
  leave_entries(*this);
  if (actions_.leave) actions_.leave();
}

}  // namespace corvane
