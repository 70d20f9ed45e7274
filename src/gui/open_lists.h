#pragma once

#include <QObject>
#include <atomic>

namespace corvane {

// Knows whether a list or a menu of this program is open. As long as one is, it gets all keys, whichever
// window is in front.
class OpenLists : public QObject {
 public:
  OpenLists();

  bool any() const { return open_ > 0; }  // from any thread

  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  std::atomic<int> open_ = 0;
};

}  // namespace corvane
