#pragma once

#include <QWidget>

#include "gui/page_context.h"

namespace corvane {

class OneClickPanel;
class RememberPanel;

// "📍 記憶": saves map locations, one at a time or a whole list.
class MemoryPage : public QWidget {
 public:
  explicit MemoryPage(PageContext context);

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
