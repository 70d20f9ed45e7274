#include "gui/panel/diagnostics_page.h"

#include <utility>

#include "gui/diagnosis/key_test_panel.h"
#include "gui/diagnosis/readiness_panel.h"
#include "gui/memory/one_click_speed_panel.h"
#include "gui/widgets.h"

namespace corvane {

DiagnosticsPage::DiagnosticsPage(bool points, std::function<void(bool)> clicking_changed) {
  QVBoxLayout* layout = make_page_layout(this);
  const auto add = [layout](auto* card) {
    layout->addWidget(card);
    return card;
  };
  readiness_ = add(new ReadinessPanel);
  key_test_ = add(new KeyTestPanel);
  speed_ = add(new OneClickSpeedPanel);
  points_ = add(new PointsPanel(std::move(clicking_changed)));
  points_->setVisible(points);
  layout->addStretch();
}

}  // namespace corvane
