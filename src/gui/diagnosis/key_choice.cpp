#include "gui/diagnosis/key_choice.h"

#include "gui/widgets.h"

namespace corvane {

QComboBox* make_key_choice() {
  QComboBox* choice = make_choice();
  choice->setMinimumContentsLength(3);
  for (int key = 1; key <= 12; ++key) choice->addItem("F" + QString::number(key));
  choice->setCurrentText("F5");
  return choice;
}

std::string chosen_key(const QComboBox& choice) {
  return choice.currentText().toLower().toStdString();
}

}  // namespace corvane
