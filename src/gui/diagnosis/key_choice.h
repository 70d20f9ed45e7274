#pragma once

#include <QComboBox>
#include <string>

namespace corvane {

// The function keys up to F12, shown as "F5" and named as the settings do: "f5".
QComboBox* make_key_choice(int first, int chosen);
std::string chosen_key(const QComboBox& choice);

}  // namespace corvane
