#pragma once

#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <stdexcept>

#include "gui/widgets.h"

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

// A card's status with its colour, such as "送出失敗 #B3261E".
inline std::string colored_status(const QWidget& card) {
  for (const QLabel* label : card.findChildren<QLabel*>()) {
    const auto* status = dynamic_cast<const StatusLine*>(label);
    if (!status) continue;
    return status->status() + " " +
           status->palette().color(QPalette::WindowText).name().toUpper().toStdString();
  }
  throw std::runtime_error("no status line");
}
inline std::string in_color(const std::string& text, TextColor color) {
  return text + " " + std::string(hex_color(color));
}

}  // namespace corvane::testing_support
