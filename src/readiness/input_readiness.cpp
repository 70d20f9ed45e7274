#include "readiness/input_readiness.h"

#include <fmt/format.h>

#include "input/backend_names.h"
#include "input/scan_codes.h"
#include "log/logger.h"
#include "platform/input_calls.h"
#include "readiness/driver_installation.h"
#include "readiness/product_wording.h"
#include "readiness/status_texts.h"

namespace corvane {
namespace {

void close_quietly(InputSender* sender) {
  try {
    if (sender) sender->close();
  } catch (...) {
    logging::root.exception("關閉既有輸入 sender 失敗");
  }
}

}  // namespace

struct InputReadiness::Adopted {
  MachineReport diagnostics;
  ReadinessStatus status;
  std::shared_ptr<InputSender> sender;
  std::string sender_error;  // why a wanted sender could not be made

  Status card_status() const { return {status.text, status.ready ? TextColor::Success : TextColor::Danger}; }
  ReadinessReport report(Status card_status, std::string detail_suffix = "") const {
    if (!sender_error.empty()) {
      if (!detail_suffix.empty()) detail_suffix += ", ";
      detail_suffix += "sender_init=" + sender_error;
    }
    return {diagnostics, status, std::move(card_status), std::move(detail_suffix)};
  }
};

InputReadiness::InputReadiness(ConfigManager& settings, std::filesystem::path base_path, Machine machine)
    : settings_(settings), base_path_(std::move(base_path)), machine_(std::move(machine)) {}

InputReadiness::~InputReadiness() {
  close();
}

bool InputReadiness::ensure_ready() {
  if (usable()) return true;
  std::unique_lock turn(bring_up_mutex_);
  if (usable()) return true;  // another thread has made the sender meanwhile
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.card_status()));
  return adopted.status.ready;
}

std::shared_ptr<InputSender> InputReadiness::sender() const {
  std::lock_guard lock(mutex_);
  return sender_;
}

ReadinessStatus InputReadiness::status() const {
  std::lock_guard lock(mutex_);
  return status_;
}

std::shared_ptr<InputSender> InputReadiness::recover(const InputSender& failed, std::string_view reason) {
  std::unique_lock turn(bring_up_mutex_);
  if (auto current = sender(); current && current.get() != &failed) return current;
  close_quietly(take_sender().get());
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.card_status(), fmt::format("sender_recover={}", reason)));
  if (adopted.sender) {
    logging::root.info("輸入 sender 已自動重建：reason={} backend={}", reason,
                       backend_word(adopted.status.backend));
  } else {
    logging::root.warning("輸入 sender 自動重建失敗：reason={} status={}", reason, adopted.status.text);
  }
  return adopted.sender;
}

void InputReadiness::start(const ShowNotice& show) {
  platform::release_all_input();  // an earlier run may have been killed in the middle of a stroke
  BootstrapResult result = bootstrap_dependencies(settings_, base_path_, machine_, show, {});
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up(std::move(result));
  logging::root.info("首次環境檢查: {}", adopted.status.text);
  publish(std::move(turn), adopted.report(adopted.card_status()));
}

void InputReadiness::diagnose() {
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.card_status()));
}

void InputReadiness::repair(const ShowNotice& show, std::stop_token stop) {
  BootstrapResult result = bootstrap_dependencies(settings_, base_path_, machine_, show, stop);
  if (stop.stop_requested()) return;
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up(std::move(result));
  const ReadinessStatus& status = adopted.status;
  publish(std::move(turn), adopted.report(format_repair_status(status.backend, status.text, status.ready)));
}

void InputReadiness::install(const ShowNotice& show, std::stop_token stop) {
  const InstallResult result = install_interception_driver_once(settings_, base_path_, machine_, show, stop);
  if (stop.stop_requested()) return;
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up();
  // An installer's "ready" doesn't count when the sender then can't be made.
  publish(
      std::move(turn),
      adopted.report(adopted.sender_error.empty()
                         ? Status{merge_install_status(result.ok, result.status.text, adopted.status.text),
                                  result.status.color}
                         : danger(to_product_status(adopted.status.text))));
}

void InputReadiness::on_report(std::function<void(const ReadinessReport&)> listener) {
  listener_ = std::move(listener);
}

std::optional<ReadinessReport> InputReadiness::last_report() const {
  std::lock_guard lock(mutex_);
  return last_report_;
}

void InputReadiness::close() {
  {
    std::lock_guard lock(mutex_);
    closed_ = true;
  }
  close_quietly(take_sender().get());
}

bool InputReadiness::usable() const {
  std::lock_guard lock(mutex_);
  return status_.ready && sender_;
}

std::shared_ptr<InputSender> InputReadiness::take_sender() {
  std::lock_guard lock(mutex_);
  return std::exchange(sender_, nullptr);
}

void InputReadiness::drop_dead_sender() {
  std::shared_ptr<InputSender> idle;
  {
    std::lock_guard lock(mutex_);
    // A test stroke could let go of a feature's key. Features keep the sender as long as they use it.
    if (sender_.use_count() == 1) idle = sender_;
  }
  // A release presses nothing.
  if (idle && !idle->release_scancode(SCAN_ENTER)) close_quietly(take_sender().get());
}

InputReadiness::Adopted InputReadiness::bring_up(std::optional<BootstrapResult> verdict) {
  Adopted adopted;
  adopted.diagnostics = machine_.detect();
  const auto backend = adopted.diagnostics.effective_backend;
  if (!verdict) verdict = {adopted.diagnostics.ready, build_readiness_status(adopted.diagnostics)};
  ReadinessStatus& status = adopted.status;
  status = {verdict->ready, std::move(verdict->status), backend};

  if (status.ready) drop_dead_sender();
  adopted.sender = sender();
  if (status.ready && !adopted.sender) {
    BringUpResult made = machine_.create_sender(backend.value_or(InputBackend::Interception));
    adopted.sender = std::move(made.sender);
    adopted.sender_error = std::move(made.error);
    if (!adopted.sender) {
      status.ready = false;
      status.text = adopted.sender_error;
    }
  }

  std::unique_lock lock(mutex_);
  if (closed_) {  // too late: nobody will use it, and nobody else would close it
    lock.unlock();
    close_quietly(adopted.sender.get());
    adopted.sender = nullptr;
    status.ready = false;
    return adopted;
  }
  sender_ = adopted.sender;
  status_ = status;
  return adopted;
}

void InputReadiness::publish(std::unique_lock<std::mutex> turn, ReadinessReport report) {
  {
    std::lock_guard lock(mutex_);
    last_report_ = report;
  }
  turn.unlock();
  if (listener_) listener_(report);
}

}  // namespace corvane
