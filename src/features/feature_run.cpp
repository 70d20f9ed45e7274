#include "features/feature_run.h"

#include <fmt/format.h>

#include <utility>

#include "input/backend_names.h"
#include "input/player_input.h"

namespace corvane {

std::function<bool()> escape_watch(const InputReadiness& readiness) {
  return [&readiness] {
    // Another one's Esc would pass for the player's.
    const auto sender = readiness.sender();
    return sender ? sender->user_presses_escape() : is_escape_pressed();
  };
}

FeatureRun::FeatureRun(const FeatureServices& services, Kind kind, StatusCard& card)
    : readiness_(services.readiness),
      guard_(services.guard),
      kind_(std::move(kind)),
      card_(card),
      worker_(kind_.thread_name, poster(services.window)) {
  guard_.watch(kind_.feature, worker_, &card_);
}

bool FeatureRun::may_start() {
  return admit().has_value();
}

bool FeatureRun::start(Status status, Work work) {
  const auto admitted = admit();
  if (!admitted) return false;
  // After the admission: a sender that had to be made first has reported its "待命" to the card. Before the
  // run: its first words replace these.
  if (!status.text.empty()) card_.show({std::move(status), true});
  return worker_.start(
      [this, sender = *admitted,
       work = std::move(work)](const std::stop_token& requested) -> Worker::EndReport {
        const RunStop stop(requested, kind_.ends_by_escape ? escape_watch(readiness_) : nullptr);
        return [this, status = work(stop, sender)] { end(status); };
      },
      [this] { end(kind_.failure); });
}

void FeatureRun::stop(Status status) {
  // A run that has ended in this very moment has its result on the way to the card.
  if (!running()) return;
  next_ = nullptr;
  // Shown before the run can end, so that it never replaces the result.
  card_.show({std::move(status), true});
  worker_.request_stop();
}

void FeatureRun::stop(Status status, std::function<void()> next) {
  if (!running()) return next();
  stop(status);
  status_before_next_ = std::move(status);
  next_ = std::move(next);
}

void FeatureRun::end(const Status& last_word) {
  const auto next = std::exchange(next_, nullptr);
  card_.show({next ? status_before_next_ : last_word});
  if (next) next();
}

void FeatureRun::refuse(Status reason) {
  if (reason.text.empty()) return;
  card_.show({std::move(reason), running()});
}

std::optional<std::shared_ptr<InputSender>> FeatureRun::admit() {
  if (const auto refusal = guard_.refusal(kind_.feature)) {
    refuse(*refusal);
    return std::nullopt;
  }
  if (!kind_.sends_input) return nullptr;
  if (!readiness_.ensure_ready()) {
    refuse(danger(to_product_status(readiness_.status().text)));
    return std::nullopt;
  }
  auto sender = readiness_.sender();
  if (!sender) {  // lost in this very moment, to another feature's failed send
    refuse(danger(missing_sender_status(readiness_)));
    return std::nullopt;
  }
  return sender;
}

std::string missing_sender_status(const InputReadiness& readiness) {
  return fmt::format("環境未就緒：{} 初始化失敗",
                     to_product_backend_label(backend_display_name(readiness.status().backend)));
}

}  // namespace corvane
