#pragma once

#include <QWidget>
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

}  // namespace corvane::testing_support
