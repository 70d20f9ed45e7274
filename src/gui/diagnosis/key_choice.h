#pragma once

#include <QComboBox>
#include <string>

namespace corvane {

// One of the keys F1 to F12, named as the settings do: "f5", which is chosen first.
QComboBox* make_key_choice();
std::string chosen_key(const QComboBox& choice);

}  // namespace corvane
