#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <string>
#include <utility>
#include <vector>

#include "features/spell/spell_card.h"
#include "gui/widgets.h"

namespace corvane {

class SpellPanel : public QGroupBox, public SpellCard {
 public:
  SpellPanel();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  using QGroupBox::show;

  void show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) override;

 private:
  std::string chosen() const;

  Actions actions_;
  QComboBox* profile_;
  QLineEdit* name_;
  QLineEdit* keys_;
  std::vector<QWidget*> used_when_idle_;
  QPushButton* stop_;
  StatusLine* status_;
};

}  // namespace corvane
