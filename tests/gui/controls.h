#pragma once

#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <stdexcept>

namespace corvane::testing_support {

// The control that a person reads this caption in front of, such as "地點名稱".
template <typename Control>
Control* captioned(const QWidget& parent, const QString& caption) {
  for (auto* control : parent.findChildren<Control*>()) {
    if (control->accessibleName() == caption) return control;
  }
  throw std::runtime_error("no control " + caption.toStdString());
}

inline QPushButton* button(const QWidget& parent, const QString& text) {
  for (auto* candidate : parent.findChildren<QPushButton*>()) {
    if (candidate->text() == text) return candidate;
  }
  throw std::runtime_error("no button " + text.toStdString());
}

inline bool shows(const QWidget& parent, const QString& text) {
  for (auto* label : parent.findChildren<QLabel*>()) {
    if (label->text() == text) return true;
  }
  return false;
}

// As the player does.
inline void choose(QComboBox* choice, const QString& text) {
  const int index = choice->findText(text);
  if (index < 0) throw std::runtime_error("no choice " + text.toStdString());
  choice->setCurrentIndex(index);
  emit choice->activated(index);
}

}  // namespace corvane::testing_support
