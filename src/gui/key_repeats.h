#pragma once

#include <QKeyEvent>
#include <utility>

namespace corvane {

// Tells a new press from the repeats of a key that is held. Has to see each key event of a window once.
class KeyRepeats {
 public:
  bool is_new_press(const QKeyEvent& event) {
    const std::pair moment(event.key(), event.timestamp());
    if (event.type() == QEvent::KeyRelease) last_release_ = moment;
    // A held key is reported as released and pressed again in the same instant; the toolkit's own mark
    // misses some of these.
    return event.type() == QEvent::KeyPress && !event.isAutoRepeat() && last_release_ != moment;
  }

 private:
  std::pair<int, quint64> last_release_;
};

}  // namespace corvane
