#pragma once

#include <QWidget>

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
};

}  // namespace corvane
