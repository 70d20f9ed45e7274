#pragma once

#include <QWidget>

#include "src/gui_port/gui_port.h"

namespace corvane {

class RuntimeCardWidget;

// "診斷資訊" of the developer window: why input does or doesn't reach the game.
class DiagnosticsPage : public QWidget {
 public:
  DiagnosticsPage(InputBackend backend, bool text_click);

  RuntimeCard& runtime_card();
  KeyTestCard& key_test_card();
  OneClickSpeedCard& one_click_speed_card();
  TextClickCard& text_click_card();

 private:
  class KeyTest;
  class Speed;
  class TextClick;

  RuntimeCardWidget* runtime_;
  KeyTest* key_test_;
  Speed* speed_;
  TextClick* text_click_;
};

}  // namespace corvane
