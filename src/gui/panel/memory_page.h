#pragma once

#include <QWidget>
#include <functional>
#include <utility>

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

  // A click on a saved point keeps runs from starting, and the other way round.
  void lock_one_click(bool locked);
  void on_one_click(std::function<void(bool running)> listener) { one_click_changed_ = std::move(listener); }

 private:
  void refresh();

  RememberPanel* remember_;
  OneClickPanel* one_click_;
  bool sending_ = false;
  bool running_ = false;
  bool locked_ = false;
  std::function<void(bool)> one_click_changed_ = [](bool) {};
};

}  // namespace corvane
