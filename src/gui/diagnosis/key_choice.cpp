#include "gui/diagnosis/key_choice.h"

#include "gui/widgets.h"

namespace corvane {

QComboBox* make_key_choice(int first, int chosen) {
  QComboBox* choice = make_choice();
  choice->setMinimumContentsLength(3);
  for (int key = first; key <= 12; ++key) choice->addItem("F" + QString::number(key));
  choice->setCurrentIndex(chosen - first);
  return choice;
}

std::string chosen_key(const QComboBox& choice) {
  return choice.currentText().toLower().toStdString();
}

}  // namespace corvane
