#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <stop_token>
#include <string>

namespace corvane {

// Hands work to the window's thread: it runs there later, in order. Callable from any thread.
using PostToUi = std::function<void(std::function<void()>)>;

// One feature's thread. A run counts as running until its end report has been handled on the window's
// thread, so that a card's text, its look and `running` change in one step.
class Worker {
 public:
  using EndReport = std::function<void()>;
  using Run = std::function<EndReport(std::stop_token)>;

  Worker(std::string name, PostToUi post);
  ~Worker();  // asks for a stop and waits

  // On the window's thread. False while a run is under way. `run` works on the thread and answers with
  // its end report; when it throws, the error is logged and `failed` is the report.
  bool start(Run run, EndReport failed);
  void request_stop();
  bool running() const;
  const std::string& name() const { return name_; }

  // For the program's end: true when the thread has ended within the time.
  bool wait(std::chrono::milliseconds time);

 private:
  struct State;
  std::string name_;
  PostToUi post_;
  std::shared_ptr<State> state_;
};

}  // namespace corvane
