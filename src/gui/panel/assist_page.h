#pragma once

#include <QWidget>

#include "features/clicks/hold_f4_card.h"
#include "features/spell/spell_card.h"
#include "gui/clicks/auto_click_controls.h"
#include "gui/maps/map_card.h"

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
  AssistPage(AssistFeatures features, const MapOptions& maps);

  SpellCard& spell_card() { return *spell_; }
  AutoClickControls& auto_click() { return *auto_click_; }
  HoldF4Card& hold_f4_card() { return *hold_f4_; }

 private:
  SpellCard* spell_;
  AutoClickControls* auto_click_;
  HoldF4Card* hold_f4_;
};

}  // namespace corvane
