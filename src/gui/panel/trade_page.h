#pragma once

#include <QWidget>

namespace corvane {

// "💬 交易": types in the game's chat.
class TradePage : public QWidget {
 public:
  TradePage();
};

}  // namespace corvane
