#include "gui/screen_reader/wait_for_window.h"

#include <condition_variable>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <utility>

#include "gui/guard.h"

namespace corvane {
namespace {

// Shared by both threads, as each may be done first.
class Closing {
 public:
  enum class Outcome { Closed, NotOpened };
  void tell(Outcome outcome) {
    const std::lock_guard lock(mutex_);
    outcome_ = outcome;
    changed_.notify_all();
  }
  std::optional<Outcome> wait(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, stop, [this] { return outcome_.has_value(); });
    return outcome_;
  }

 private:
  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::optional<Outcome> outcome_;
};

}  // namespace

bool wait_for_window(QWidget& panel, const std::stop_token& stop, std::function<QDialog*()> open) {
  const auto closing = std::make_shared<Closing>();
  post_to(&panel, [stop, open = std::move(open), closing] {
    if (stop.stop_requested()) return;
    run_guarded(
        "開啟視窗失敗",
        [&] {
          QDialog* window = open();
          QObject::connect(window, &QDialog::finished,
                           [closing] { closing->tell(Closing::Outcome::Closed); });
          window->show();
          // The game is in front, and would get the player's keys.
          window->raise();
          window->activateWindow();
        },
        [&] { closing->tell(Closing::Outcome::NotOpened); });
  });
  const auto outcome = closing->wait(stop);
  if (outcome == Closing::Outcome::NotOpened) throw std::runtime_error("the window can't be opened");
  return outcome.has_value();
}

}  // namespace corvane
