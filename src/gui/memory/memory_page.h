#pragma once

#include <QWidget>

#include "features/memory/one_click_card.h"
#include "features/memory/remember_card.h"

namespace corvane {

class OneClickPanel;
class RememberPanel;

// "📍 記憶": saves map locations, one at a time or a whole list.
class MemoryPage : public QWidget {
 public:
  MemoryPage();

  RememberCard& remember_card();
  OneClickCard& one_click_card();

 private:
  void refresh();

  RememberPanel* remember_;
  OneClickPanel* one_click_;
  bool sending_ = false;
  bool running_ = false;
};

}  // namespace corvane
