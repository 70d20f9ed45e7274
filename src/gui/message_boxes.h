#pragma once

#include <QWidget>
#include <memory>
#include <mutex>
#include <vector>

#include "readiness/notice.h"

namespace corvane {

// A box without a window behind it, for the time before there is one. On the main thread.
bool show_notice(const Notice& notice);

struct BoxContent;

// Boxes over a window, from any thread: the caller waits, a worker waits alone.
class MessageBoxes {
 public:
  explicit MessageBoxes(QWidget& window) : window_(window), last_used_(&window) {}
  ~MessageBoxes() { close(); }

  // Boxes belong to whichever of the windows the player used last.
  void serve(QWidget& other_window);

  // False when the window closed meanwhile.
  bool notify(const Notice& notice);
  bool confirm(const Question& question);

  // Whoever waits for an answer, or asks from now on, hears that the window has closed.
  void close();

 private:
  enum class Outcome { Accepted, Dismissed, WindowClosed };
  class Answer;

  Outcome ask(BoxContent content);
  QWidget* owner() const;

  QWidget& window_;
  QWidget* last_used_;
  QObject focus_listener_;
  std::mutex mutex_;
  bool closed_ = false;
  std::vector<std::weak_ptr<Answer>> waiting_;
};

}  // namespace corvane
