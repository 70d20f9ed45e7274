#pragma once

#include <QWidget>

#include "gui/maps/map_card.h"
#include "gui/page_context.h"

namespace corvane {

struct AssistFeatures {
  bool auto_spell = true;
  bool auto_click = true;
  bool hold_f4 = true;
  bool map = true;

  bool any() const { return auto_spell || auto_click || hold_f4 || map; }
};

// "🎮 輔助": spells, clicks and maps.
class AssistPage : public QWidget {
 public:
  AssistPage(PageContext context, AssistFeatures features, const MapOptions& maps);

  AutoClickCard& auto_click_card();
  AutoSpellCard& auto_spell_card();

  // What the auto-click controls and PageUp and PageDown do.
  void start_auto_click();
  void stop_auto_click();

 private:
  class AutoClick;
  class AutoSpell;

  PageContext context_;
  AutoSpell* auto_spell_;
  AutoClick* auto_click_;
};

}  // namespace corvane
