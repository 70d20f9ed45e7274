#include "readiness/input_runtime.h"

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

struct InputRuntime::Adopted {
  RuntimeDiagnostics diagnostics;
  RuntimeStatus status;
  std::shared_ptr<InputSender> sender;
  std::string sender_error;  // why a wanted sender could not be made

  RuntimeReport report(std::string card_text, std::string detail_suffix = "") const {
    if (!sender_error.empty()) {
      if (!detail_suffix.empty()) detail_suffix += ", ";
      detail_suffix += "sender_init=" + sender_error;
    }
    return {diagnostics, status, std::move(card_text), std::move(detail_suffix)};
  }
};

InputRuntime::InputRuntime(ConfigManager& settings, std::filesystem::path base_path, RuntimeMachine machine)
    : settings_(settings), base_path_(std::move(base_path)), machine_(std::move(machine)) {}

InputRuntime::~InputRuntime() {
  close();
}

bool InputRuntime::ensure_ready() {
  if (usable()) return true;
  std::unique_lock turn(bring_up_mutex_);
  if (usable()) return true;  // another thread has made the sender meanwhile
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.status.text));
  return adopted.status.ready;
}

std::shared_ptr<InputSender> InputRuntime::sender() const {
  std::lock_guard lock(mutex_);
  return sender_;
}

RuntimeStatus InputRuntime::status() const {
  std::lock_guard lock(mutex_);
  return status_;
}

std::shared_ptr<InputSender> InputRuntime::recover(const InputSender& failed, std::string_view reason) {
  std::unique_lock turn(bring_up_mutex_);
  if (auto current = sender(); current && current.get() != &failed) return current;
  close_quietly(take_sender().get());
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.status.text, fmt::format("sender_recover={}", reason)));
  if (adopted.sender) {
    logging::root.info("輸入 sender 已自動重建：reason={} backend={}", reason,
                       backend_word(adopted.status.backend));
  } else {
    logging::root.warning("輸入 sender 自動重建失敗：reason={} status={}", reason, adopted.status.text);
  }
  return adopted.sender;
}

void InputRuntime::start(const ShowNotice& show) {
  platform::release_all_input();  // an earlier run may have been killed in the middle of a stroke
  BootstrapResult result = bootstrap_dependencies(settings_, base_path_, machine_, show, {});
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up(std::move(result));
  logging::root.info("首次環境檢查: {}", adopted.status.text);
  publish(std::move(turn), adopted.report(adopted.status.text));
}

void InputRuntime::diagnose() {
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up();
  publish(std::move(turn), adopted.report(adopted.status.text));
}

void InputRuntime::repair(const ShowNotice& show, std::stop_token stop) {
  BootstrapResult result = bootstrap_dependencies(settings_, base_path_, machine_, show, stop);
  if (stop.stop_requested()) return;
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up(std::move(result));
  const RuntimeStatus& status = adopted.status;
  publish(std::move(turn),
          adopted.report(format_runtime_repair_status(status.backend, status.text, status.ready)));
}

void InputRuntime::install(const ShowNotice& show, std::stop_token stop) {
  const InstallResult result = install_interception_driver_once(settings_, base_path_, machine_, show, stop);
  if (stop.stop_requested()) return;
  std::unique_lock turn(bring_up_mutex_);
  const Adopted adopted = bring_up();
  // An installer's "ready" doesn't count when the sender then can't be made.
  publish(std::move(turn),
          adopted.report(adopted.sender_error.empty()
                             ? merge_runtime_install_status(result.ok, result.status, adopted.status.text)
                             : to_product_runtime_status(adopted.status.text)));
}

void InputRuntime::on_report(std::function<void(const RuntimeReport&)> listener) {
  listener_ = std::move(listener);
}

std::optional<RuntimeReport> InputRuntime::last_report() const {
  std::lock_guard lock(mutex_);
  return last_report_;
}

void InputRuntime::close() {
  {
    std::lock_guard lock(mutex_);
    closed_ = true;
  }
  close_quietly(take_sender().get());
}

bool InputRuntime::usable() const {
  std::lock_guard lock(mutex_);
  return status_.ready && sender_;
}

std::shared_ptr<InputSender> InputRuntime::take_sender() {
  std::lock_guard lock(mutex_);
  return std::exchange(sender_, nullptr);
}

void InputRuntime::drop_dead_sender() {
  std::shared_ptr<InputSender> idle;
  {
    std::lock_guard lock(mutex_);
    // A test stroke could let go of a feature's key. Features keep the sender as long as they use it.
    if (sender_.use_count() == 1) idle = sender_;
  }
  // A release presses nothing.
  if (idle && !idle->release_scancode(SCAN_ENTER)) close_quietly(take_sender().get());
}

InputRuntime::Adopted InputRuntime::bring_up(std::optional<BootstrapResult> verdict) {
  Adopted adopted;
  adopted.diagnostics = machine_.detect();
  const auto backend = adopted.diagnostics.effective_backend;
  if (!verdict) verdict = {adopted.diagnostics.ready, build_runtime_status(adopted.diagnostics)};
  RuntimeStatus& status = adopted.status;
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

void InputRuntime::publish(std::unique_lock<std::mutex> turn, RuntimeReport report) {
  {
    std::lock_guard lock(mutex_);
    last_report_ = report;
  }
  turn.unlock();
  if (listener_) listener_(report);
}

}  // namespace corvane
