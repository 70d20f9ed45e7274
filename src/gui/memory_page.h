#pragma once

#include <QWidget>
#include <memory>

#include "src/gui/page_context.h"

namespace corvane {

// "📍 記憶": saves map locations, one at a time or a whole list.
class MemoryPage : public QWidget {
 public:
  explicit MemoryPage(PageContext context);
  ~MemoryPage() override;

  RememberCard& remember_card();
  OneClickCard& one_click_card();

 private:
  struct Cards;
  std::unique_ptr<Cards> cards_;
};

}  // namespace corvane
