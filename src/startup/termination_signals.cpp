#include "startup/termination_signals.h"

#include <signal.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <system_error>

namespace corvane {
namespace {

// A signal handler can reach nothing but what is static.
volatile sig_atomic_t wake_descriptor = -1;

void wake(int) {
  const int saved_error = errno;
  const std::uint64_t one = 1;
  [[maybe_unused]] const ssize_t written = write(wake_descriptor, &one, sizeof one);
  errno = saved_error;
}

void handle_with(void (*handler)(int)) {
  for (const int number : {SIGHUP, SIGINT, SIGTERM}) {
    // What was ignored from the start stays so: nohup means it.
    if (signal(number, handler) == SIG_IGN) signal(number, SIG_IGN);
  }
}

}  // namespace

TerminationSignals::TerminationSignals(std::function<void()> close) {
  wake_descriptor = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  if (wake_descriptor < 0) throw std::system_error(errno, std::generic_category(), "eventfd");
  notifier_ = std::make_unique<QSocketNotifier>(wake_descriptor, QSocketNotifier::Read);
  QObject::connect(notifier_.get(), &QSocketNotifier::activated, [this, close = std::move(close)] {
    notifier_->setEnabled(false);
    close();
  });
  handle_with(wake);
}

TerminationSignals::~TerminationSignals() {
  handle_with(SIG_DFL);
  notifier_.reset();
  ::close(wake_descriptor);
  wake_descriptor = -1;
}

}  // namespace corvane
