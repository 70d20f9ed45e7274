#pragma once

#include <QWidget>

#include "features/diagnosis/key_test_card.h"
#include "features/diagnosis/runtime_card.h"
#include "features/memory/one_click_card.h"

namespace corvane {

// "診斷資訊" of the developer window: why input does or doesn't reach the game.
class DiagnosticsPage : public QWidget {
 public:
  explicit DiagnosticsPage(bool text_click);

  RuntimeCard& runtime_card() { return *runtime_; }
  KeyTestCard& key_test_card() { return *key_test_; }
  OneClickSpeedCard& one_click_speed_card() { return *speed_; }

 private:
  RuntimeCard* runtime_;
  KeyTestCard* key_test_;
  OneClickSpeedCard* speed_;
};

}  // namespace corvane
