#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <string>
#include <vector>

#include "features/spell/spell_card.h"
#include "gui/widgets.h"

namespace corvane {

class SpellPanel : public QGroupBox, public SpellCard {
 public:
  explicit SpellPanel(const SpellActions& actions);  // read at each use

  void show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) override;
  void show_state(bool running, std::string status) override;

 private:
  std::string chosen() const;

  const SpellActions& actions_;
  QComboBox* profile_;
  QLineEdit* name_;
  QLineEdit* keys_;
  std::vector<QWidget*> used_when_idle_;
  QPushButton* stop_;
  StatusLine* status_;
};

}  // namespace corvane
