#pragma once

#include <QWidget>

#include "gui/page_context.h"

namespace corvane {

// "💬 交易": types in the game's chat.
class TradePage : public QWidget {
 public:
  TradePage();

  AutoTypeCard& auto_type_card();

 private:
  class AutoType;
  AutoType* auto_type_;
};

}  // namespace corvane
