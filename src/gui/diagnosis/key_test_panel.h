#pragma once

#include <QGroupBox>
#include <utility>

#include "features/diagnosis/key_test_card.h"
#include "gui/widgets.h"

namespace corvane {

// "按鍵送出方式診斷": presses a key in each way that there is, while the player watches the game.
class KeyTestPanel : public QGroupBox, public KeyTestCard {
 public:
  KeyTestPanel();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_details(std::string text) override;

 private:
  void diagnose();

  Actions actions_;
  QComboBox* key_;
  QLineEdit* hold_;
  QPushButton* start_;
  StatusLine* status_;
  QLabel* details_;
};

}  // namespace corvane
