#pragma once

#include <QWidget>

#include "gui/page_context.h"

namespace corvane {

class RuntimeCardWidget;

// "診斷資訊" of the developer window: why input does or doesn't reach the game.
class DiagnosticsPage : public QWidget {
 public:
  DiagnosticsPage(const PageContext& context, InputBackend backend, int one_click_interval_ms,
                  bool text_click);

  RuntimeCard& runtime_card();
  KeyTestCard& key_test_card();
  TextClickCard& text_click_card();

 private:
  class KeyTest;
  class TextClick;

  RuntimeCardWidget* runtime_;
  KeyTest* key_test_;
  TextClick* text_click_;
};

}  // namespace corvane
